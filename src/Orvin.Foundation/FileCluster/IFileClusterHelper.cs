/*
 * Opens the streams for FileClusterManager; a null result makes the opening fail.
 */
namespace Orvin.Foundation.FileCluster;

public interface IFileClusterHelper
{
    FileClusterStream? CreateFileClusterStream(string fullPath, FileClusterAccess access, bool createNew);
}
