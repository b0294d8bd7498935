/*
 * Tests for "jar:" at the start of the path, with case counting; the stream it picks checks the
 * access, so creating under such a path throws.
 */
namespace Orvin.Foundation.FileCluster;

/// <summary>Picks the kind of stream by the path.</summary>
public class DefaultFileClusterHelper : IFileClusterHelper
{
    public const string AndroidFileClusterPrefixString = "jar:";

    public FileClusterStream CreateFileClusterStream(string fullPath, FileClusterAccess access, bool createNew) =>
        fullPath.StartsWith(AndroidFileClusterPrefixString, StringComparison.Ordinal)
            ? new AndroidFileClusterStream(fullPath, access, createNew)
            : new CommonFileClusterStream(fullPath, access, createNew);
}
