using Orvin.Foundation.FileCluster;

namespace Orvin.Framework.LocalFile;

/// <summary>Keeps one file group for each path, compared exactly as written.</summary>
[RequireModule(typeof(FileClusterManager))]
public class LocalFileManager : AppModuleSingleton<LocalFileManager>
{
    readonly Dictionary<string, ILocalFileGroup> _fileGroups = [];

    public bool HasFileGroup(string path) => _fileGroups.ContainsKey(path);

    /// <summary>A group that exists under the path is answered as it is, whatever the other arguments say.</summary>
    public ILocalFileGroup CreateFileGroup(
        FileGroupType groupType, string path, FileAccess fileAccess, IFileLocation fileLocation)
    {
        if (_fileGroups.TryGetValue(path, out var group)) return group;
        try
        {
            return _fileGroups[path] = LocalFileHelper.CreateFileGroup(groupType, path, fileAccess, fileLocation);
        }
        catch (Exception e)
        {
            Logger.LogError(e.ToString());
            throw;
        }
    }

    /// <summary>Destroys the group; its files stay.</summary>
    public bool DeleteFileGroup(string path)
    {
        if (!_fileGroups.Remove(path, out var group)) return false;
        group.Destroy();
        return true;
    }
}
