/*
 * Picks the group class for a kind of storage. LocalFileManager calls it and keeps the result by
 * path; a group created here directly is unknown to the manager.
 */
namespace Orvin.Framework.LocalFile;

public enum FileGroupType { Directory, FileCluster }

public static class LocalFileHelper
{
    /// <summary>
    /// Used only when a container is created, not when one is loaded.
    /// </summary>
    const int MaxFileCount = 128, MaxBlockCount = 256;

    public static ILocalFileGroup CreateFileGroup(
        FileGroupType groupType, string path, FileAccess fileAccess, IFileLocation fileLocation) =>
        groupType switch
        {
            FileGroupType.Directory => new DirectoryFileGroup(path, fileAccess, fileLocation),
            FileGroupType.FileCluster =>
                new ClusterFileGroup(path, fileAccess, fileLocation, MaxFileCount, MaxBlockCount),
            _ => throw new NotSupportedException($"FileGroupType {groupType} is Not Supported..."),
        };
}
