namespace Orvin.Foundation.FileCluster;

/// <summary>The bytes of a container.</summary>
public abstract class FileClusterStream
{
    public const int CachedBytesLength = 4096;

    readonly byte[] _cachedBytes = new byte[CachedBytesLength];

    public abstract long Position { get; set; }

    public abstract long Length { get; }

    public abstract void SetLength(long length);

    public abstract void Seek(long offset, SeekOrigin origin);

    /// <summary>-1 at the end.</summary>
    public abstract int ReadByte();

    /// <summary>Delivers less than asked for only at the end.</summary>
    public abstract int Read(byte[] buffer, int startIndex, int length);

    public abstract void WriteByte(byte value);

    public abstract void Write(byte[] buffer, int startIndex, int length);

    public abstract void Flush();

    public abstract void Close();

    /// <summary>Copies into the other stream and answers how many bytes there were.</summary>
    public int Read(Stream stream, int length) => Copy(Read, stream.Write, length);

    /// <summary>Copies from the other stream and answers how many bytes there were.</summary>
    public int Write(Stream stream, int length) => Copy(stream.Read, Write, length);

    int Copy(Func<byte[], int, int, int> read, Action<byte[], int, int> write, int length)
    {
        var copied = 0;
        while (copied < length)
        {
            var count = read(_cachedBytes, 0, Math.Min(length - copied, CachedBytesLength));
            if (count <= 0) break;
            write(_cachedBytes, 0, count);
            copied += count;
        }
        Array.Clear(_cachedBytes);
        return copied;
    }
}
