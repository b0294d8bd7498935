namespace Orvin.Foundation.FileCluster;

/// <summary>The open containers by full path, in which backslashes count as slashes. A path can be open once.</summary>
public interface IFileClusterManager
{
    int Count { get; }

    void SetFileClusterHelper(IFileClusterHelper helper);

    bool HasFileCluster(string fullPath);

    IFileCluster? GetFileCluster(string fullPath);

    /// <summary>Replaces a file that is at the path.</summary>
    IFileCluster CreateFileCluster(string fullPath, FileClusterAccess access, int maxFileCount, int maxBlockCount);

    IFileCluster LoadFileCluster(string fullPath, FileClusterAccess access);

    void DestroyFileCluster(IFileCluster cluster, bool deletePhysicalFile);

    IFileCluster[] GetAllFileClusters();

    void GetAllFileClusters(List<IFileCluster> results);
}
