using System.Diagnostics.CodeAnalysis;

namespace Orvin.Foundation.Common;

public static partial class Utility
{
    public static class Path
    {
        [return: NotNullIfNotNull(nameof(path))]
        public static string? GetRegularPath(string? path) => path?.Replace('\\', '/');

        /// <summary>An address as it is, a path as a "file:///" address.</summary>
        [return: NotNullIfNotNull(nameof(path))]
        public static string? GetRemotePath(string? path)
        {
            var regular = GetRegularPath(path);
            if (regular is null || regular.Contains("://")) return regular;
            return ("file:///" + regular).Replace("file:////", "file:///");
        }

        [return: NotNullIfNotNull(nameof(path))]
        public static string? RemoveFileExtension(string? path) => System.IO.Path.ChangeExtension(path, null);

        /// <summary>
        /// Removes every folder of the tree that holds no file; true when the named one is gone. Links are not
        /// followed.
        /// </summary>
        public static bool RemoveEmptyDirectory(string directoryName)
        {
            FrameworkException.ThrowIfEmpty(directoryName, "Directory name is invalid.");
            try
            {
                if (!Directory.Exists(directoryName)) return false;
                foreach (var child in new DirectoryInfo(directoryName).GetDirectories())
                {
                    if (child.LinkTarget is null) RemoveEmptyDirectory(child.FullName);
                }
                if (Directory.EnumerateFileSystemEntries(directoryName).Any()) return false;
                Directory.Delete(directoryName);
                return true;
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                return false;
            }
        }
    }
}
