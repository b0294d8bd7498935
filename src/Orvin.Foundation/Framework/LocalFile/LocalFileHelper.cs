namespace Orvin.Framework.LocalFile;

public enum FileGroupType { Directory, FileCluster }

public static class LocalFileHelper
{
    public static ILocalFileGroup CreateFileGroup(FileGroupType groupType, string path, FileAccess fileAccess, IFileLocation fileLocation) =>
        groupType switch
        {
            FileGroupType.Directory => new DirectoryFileGroup(path, fileAccess, fileLocation),
            FileGroupType.FileCluster => new ClusterFileGroup(path, fileAccess, fileLocation, maxFileCount: 128, maxBlockCount: 256),
            _ => throw new NotSupportedException($"FileGroupType {groupType} is Not Supported..."),
        };
}
