using Orvin.Foundation.FileCluster;

namespace Orvin.Framework.LocalFile;

/// <summary>
/// Files inside one container, which is opened when it exists and created otherwise. It stores bytes only.
/// </summary>
public class ClusterFileGroup : LocalFileGroup, ILocalFileGroup
{
    readonly FileClusterManager _manager = FileClusterManager.Instance;

    public ClusterFileGroup(string path, FileAccess access, IFileLocation location, int maxFileCount, int maxBlockCount)
        : base(path, access, location)
    {
        var fullPath = location.FullFilePath(path, "").TrimEnd('/', '\\');
        var clusterAccess = (FileClusterAccess)access;

        // Loading reads the tables, also for a group that only writes.
        FileCluster = File.Exists(fullPath)
            ? _manager.LoadFileCluster(fullPath, clusterAccess | FileClusterAccess.Read)
            : _manager.CreateFileCluster(fullPath, clusterAccess, maxFileCount, maxBlockCount);
    }

    public IFileCluster FileCluster { get; }

    /// <summary>The target is only deleted when the source is there to take its place.</summary>
    public bool MoveFile(string oldName, string newName, bool replaceOrigin)
    {
        if (!ReadEnable || !FileCluster.HasFile(oldName)) return false;
        if (replaceOrigin && oldName != newName) FileCluster.DeleteFile(newName);
        return FileCluster.RenameFile(oldName, newName);
    }

    public bool DeleteFile(string name) => ReadEnable && FileCluster.DeleteFile(name);

    public T? ReadFile<T>(string fileName) where T : class => FileCluster.ReadFile(fileName) as T;

    public async Task<T?> ReadFileAsync<T>(string fileName) where T : class =>
        await Task.FromResult(ReadFile<T>(fileName));

    public bool WriteFile<T>(string fileName, T content) where T : class =>
        content is byte[] bytes && FileCluster.WriteFile(fileName, bytes);

    public async Task<bool> WriteFileAsync<T>(string fileName, T content) where T : class =>
        await Task.FromResult(WriteFile(fileName, content));

    protected override void OnDestroy()
    {
        base.OnDestroy();
        if (FileCluster is not null) _manager.DestroyFileCluster(FileCluster, deletePhysicalFile: false);
    }
}
