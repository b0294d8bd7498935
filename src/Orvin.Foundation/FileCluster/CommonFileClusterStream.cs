/*
 * Passes the calls on to a FileStream it owns, opened in the constructor and released by Close or
 * Dispose. Positions and lengths are those of the file itself.
 */
namespace Orvin.Foundation.FileCluster;

/// <summary>A container in an ordinary file.</summary>
public class CommonFileClusterStream : FileClusterStream, IDisposable
{
    readonly FileStream _fileStream;

    /// <param name="createNew">Creates or empties the file; ignored when only reading.</param>
    public CommonFileClusterStream(string fullPath, FileClusterAccess access, bool createNew)
    {
        FrameworkException.ThrowIfEmpty(fullPath, "Full path is invalid.");
        // Checked before the cast below, which relies on the members having the same numbers as
        // those of FileAccess.
        var known = access is FileClusterAccess.Read or FileClusterAccess.Write or FileClusterAccess.ReadWrite;
        FrameworkException.ThrowIf(!known, "Access is invalid.");
        var mode = createNew && access != FileClusterAccess.Read ? FileMode.Create : FileMode.Open;
        // Others may open the file for reading but not for writing meanwhile. A buffer size of 0
        // turns FileStream's buffering off, so writes go straight to the system.
        _fileStream = new FileStream(fullPath, mode, (FileAccess)access, FileShare.Read, bufferSize: 0);
    }

    public override long Position
    {
        get => _fileStream.Position;
        set => _fileStream.Position = value;
    }

    public override long Length => _fileStream.Length;

    public override void SetLength(long length) => _fileStream.SetLength(length);

    public override void Seek(long offset, SeekOrigin origin) => _fileStream.Seek(offset, origin);

    public override int ReadByte() => _fileStream.ReadByte();

    /// <summary>
    /// Keeps reading until length bytes are there, so a smaller count means the end of the file.
    /// </summary>
    public override int Read(byte[] buffer, int startIndex, int length) =>
        _fileStream.ReadAtLeast(buffer.AsSpan(startIndex, length), length, throwOnEndOfStream: false);

    public override void WriteByte(byte value) => _fileStream.WriteByte(value);

    public override void Write(byte[] buffer, int startIndex, int length) =>
        _fileStream.Write(buffer, startIndex, length);

    public override void Flush() => _fileStream.Flush();

    public override void Close() => _fileStream.Dispose();

    public void Dispose() => Close();
}
