/*
 * Keeps the registry of open containers, keyed by normalised path. Creating and loading both run
 * through Open, which gets a stream from the helper, lets FileCluster build on it and registers
 * the result only on success. DestroyFileCluster closes a container and unregisters it, and
 * shutdown does so for all that are left without deleting their files.
 */
namespace Orvin.Foundation.FileCluster;

public class FileClusterManager : ModuleSingleton<FileClusterManager, IModuleContainer>, IFileClusterManager
{
    readonly Dictionary<string, FileCluster> _fileClusters = [];
    IFileClusterHelper _fileClusterHelper = new DefaultFileClusterHelper();

    public int Count => _fileClusters.Count;

    /// <summary>
    /// A new helper serves later openings only; containers already open keep their streams.
    /// </summary>
    public void SetFileClusterHelper(IFileClusterHelper helper) =>
        _fileClusterHelper = helper ?? throw new FrameworkException("File system helper is invalid.");

    public bool HasFileCluster(string fullPath) => _fileClusters.ContainsKey(Normalise(fullPath));

    public IFileCluster? GetFileCluster(string fullPath) => _fileClusters.GetValueOrDefault(Normalise(fullPath));

    public IFileCluster CreateFileCluster(
        string fullPath, FileClusterAccess access, int maxFileCount, int maxBlockCount)
    {
        // The container gets the same normalised path that serves as its key, which lets
        // DestroyFileCluster find it by FullPath.
        var path = Normalise(fullPath);
        // A new container has to write its header, so reading alone is not enough.
        FrameworkException.ThrowIf(access == FileClusterAccess.Read, "Access read is invalid.");
        return Open(path, access, createNew: true, stream =>
            FileCluster.Create(path, access, stream, maxFileCount, maxBlockCount)
            ?? throw new FrameworkException($"Create file system '{path}' failure."));
    }

    public IFileCluster LoadFileCluster(string fullPath, FileClusterAccess access)
    {
        var path = Normalise(fullPath);
        return Open(path, access, createNew: false, stream => FileCluster.Load(path, access, stream));
    }

    public void DestroyFileCluster(IFileCluster cluster, bool deletePhysicalFile)
    {
        FrameworkException.ThrowIfNull(cluster, "File system is invalid.");
        (cluster as IDestroyable)?.Destroy();

        // The path may have been opened again since this container was first destroyed.
        if (_fileClusters.TryGetValue(cluster.FullPath, out var open) && open != cluster) return;
        _fileClusters.Remove(cluster.FullPath);
        // The container was destroyed above, so its own stream no longer holds the file when it is
        // deleted.
        if (deletePhysicalFile && File.Exists(cluster.FullPath)) File.Delete(cluster.FullPath);
    }

    public IFileCluster[] GetAllFileClusters() => [.. _fileClusters.Values];

    public void GetAllFileClusters(List<IFileCluster> results)
    {
        FrameworkException.ThrowIfNull(results, "Results is invalid.");
        results.Clear();
        results.AddRange(_fileClusters.Values);
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        // Walks a copy, because DestroyFileCluster removes entries from the dictionary.
        foreach (var cluster in GetAllFileClusters()) DestroyFileCluster(cluster, deletePhysicalFile: false);
    }

    static string Normalise(string fullPath)
    {
        FrameworkException.ThrowIfEmpty(fullPath, "Full path is invalid.");
        return Utility.Path.GetRegularPath(fullPath);
    }

    FileCluster Open(string path, FileClusterAccess access, bool createNew, Func<FileClusterStream, FileCluster> make)
    {
        FrameworkException.ThrowIf(access == FileClusterAccess.Unspecified, "Access is invalid.");
        // Must come before the helper is called: with createNew the helper replaces the file,
        // which would hit the container that has it open.
        if (_fileClusters.ContainsKey(path)) throw new FrameworkException($"File system '{path}' is already exist.");
        var stream = _fileClusterHelper.CreateFileClusterStream(path, access, createNew)
            ?? throw new FrameworkException($"Create file system stream for '{path}' failure.");
        try
        {
            return _fileClusters[path] = make(stream);
        }
        catch
        {
            // Create and Load may have closed the stream already, so Close has to bear a second
            // call.
            stream.Close();
            throw;
        }
    }
}
