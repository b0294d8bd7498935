/*
 * Adds shorter overloads to any IFileCluster. They fill in what the caller left out, with 0 for
 * the file offset and int.MaxValue or the rest of the buffer for the length, and pass the call to
 * the interface's full form. They keep no state and leave access, name and range checks to the
 * container.
 */
namespace Orvin.Foundation.FileCluster;

/// <summary>
/// The shorter forms of a container's operations: from the start of the file, to the end of the buffer.
/// </summary>
public static class FileClusterExtensions
{
    extension(IFileCluster cluster)
    {
        public void GetAllFileInfos(List<FileInfo> results)
        {
            FrameworkException.ThrowIfNull(results, "Results is invalid.");
            // Earlier contents of the caller's list are dropped, not added to.
            results.Clear();
            results.AddRange(cluster.GetAllFileInfos());
        }

        // The container cuts int.MaxValue down to the file's length.
        public byte[]? ReadFile(string name) => cluster.ReadFileSegment(name, 0, int.MaxValue);

        // A start index behind the end of the buffer makes the length negative, which is left for
        // the container to judge.
        public int ReadFile(string name, byte[] buffer, int startIndex = 0) =>
            cluster.ReadFileSegment(name, 0, buffer, startIndex, LengthOf(buffer) - startIndex);

        public int ReadFile(string name, byte[] buffer, int startIndex, int length) =>
            cluster.ReadFileSegment(name, 0, buffer, startIndex, length);

        public int ReadFile(string name, Stream stream) => cluster.ReadFileSegment(name, 0, stream, int.MaxValue);

        public byte[]? ReadFileSegment(string name, int length) => cluster.ReadFileSegment(name, 0, length);

        public int ReadFileSegment(string name, byte[] buffer) =>
            cluster.ReadFileSegment(name, 0, buffer, 0, LengthOf(buffer));

        public int ReadFileSegment(string name, byte[] buffer, int length) =>
            cluster.ReadFileSegment(name, 0, buffer, 0, length);

        // An index after the buffer is a position in the buffer; one before it, as in the next
        // overload, is an offset in the file.
        public int ReadFileSegment(string name, byte[] buffer, int startIndex, int length) =>
            cluster.ReadFileSegment(name, 0, buffer, startIndex, length);

        public int ReadFileSegment(string name, int offset, byte[] buffer) =>
            cluster.ReadFileSegment(name, offset, buffer, 0, LengthOf(buffer));

        public int ReadFileSegment(string name, int offset, byte[] buffer, int length) =>
            cluster.ReadFileSegment(name, offset, buffer, 0, length);

        public int ReadFileSegment(string name, Stream stream, int length) =>
            cluster.ReadFileSegment(name, 0, stream, length);

        public bool WriteFile(string name, byte[] buffer, int startIndex = 0) =>
            cluster.WriteFile(name, buffer, startIndex, LengthOf(buffer) - startIndex);

        /// <summary>Stores an ordinary file; false when there is none.</summary>
        public bool WriteFile(string name, string filePath)
        {
            FrameworkException.ThrowIfEmpty(filePath, "File path is invalid");
            if (!File.Exists(filePath)) return false;
            // The file is closed again even when the container throws.
            using var file = File.OpenRead(filePath);
            return cluster.WriteFile(name, file);
        }
    }

    /// <summary>
    /// Turns a null buffer into the framework's own exception before its length is used.
    /// </summary>
    static int LengthOf(byte[] buffer) => buffer?.Length ?? throw new FrameworkException("Buffer is invalid.");
}
