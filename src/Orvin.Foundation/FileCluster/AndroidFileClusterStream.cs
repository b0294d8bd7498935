/*
 * Serves one asset of an opened package as a read-only stream. The entry's stream is read forward,
 * so _position counts the bytes taken from it, and Seek, the Position setter and Length work from
 * that count. Going forward reads and drops data, while going back opens the entry again and skips
 * from the start. The writing members throw.
 */
using System.IO.Compression;

namespace Orvin.Foundation.FileCluster;

/// <summary>
/// A read-only container inside an application package, which is a ZIP archive: "jar:file:///app.apk!/assets/name".
/// </summary>
public class AndroidFileClusterStream : FileClusterStream
{
    public const string SplitFlag = "!/assets/";

    readonly ZipArchive _package;
    readonly ZipArchiveEntry _asset;
    Stream _fileStream;
    long _position;

    public AndroidFileClusterStream(string fullPath, FileClusterAccess access, bool createNew)
    {
        FrameworkException.ThrowIfEmpty(fullPath, "Full path is invalid.");
        if (access != FileClusterAccess.Read) throw Unsupported($"'{access}'");
        if (createNew) throw Unsupported("Create new");
        // The last marker splits the path, so an earlier one stays in the package's address.
        var split = fullPath.LastIndexOf(SplitFlag, StringComparison.Ordinal);
        FrameworkException.ThrowIf(split < 0, "Can not find split flag in full path.");

        var packageAddress = Without(DefaultFileClusterHelper.AndroidFileClusterPrefixString, fullPath[..split]);
        _package = ZipFile.OpenRead(Without("file://", packageAddress));
        if (_package.GetEntry("assets/" + fullPath[(split + SplitFlag.Length)..]) is not { } asset)
        {
            // No caller gets an object to close when the constructor throws, so the package is
            // closed here.
            _package.Dispose();
            throw new FrameworkException($"Open file '{fullPath}' from Android asset manager failure.");
        }
        _asset = asset;
        _fileStream = asset.Open();
    }

    public override long Position
    {
        get => throw Unsupported("Get position");
        set => Seek(value, SeekOrigin.Begin);
    }

    /// <summary>What is left to read; the whole length only at the start.</summary>
    public override long Length => _asset.Length - _position;

    /// <summary>Packed data only runs forward, so going back starts it anew. A seek past the end stops there.</summary>
    public override void Seek(long offset, SeekOrigin origin)
    {
        // With 100 bytes and position 40, Begin 10 gives 10, Current 5 gives 45 and End -30 gives
        // 70.
        var target = origin switch
        {
            SeekOrigin.Begin => offset,
            SeekOrigin.Current => _position + Math.Max(0, offset),
            _ => _asset.Length + offset,
        };
        if (target < _position)
        {
            _fileStream.Dispose();
            _fileStream = _asset.Open();
            _position = 0;
        }
        while (_position < target)
        {
            // Relies on Read moving _position; its length is an int, hence the limit for a round.
            // Reading 0 bytes means the end, and without the break the loop would not stop.
            if (Read(Stream.Null, (int)Math.Min(target - _position, int.MaxValue)) == 0) break;
        }
    }

    public override int ReadByte()
    {
        var value = _fileStream.ReadByte();
        if (value >= 0) _position++;
        return value;
    }

    public override int Read(byte[] buffer, int startIndex, int length)
    {
        // Unpacking may yield fewer bytes than asked for before the end, so this reads on; a short
        // count then means the end.
        var count = _fileStream.ReadAtLeast(buffer.AsSpan(startIndex, length), length, throwOnEndOfStream: false);
        _position += count;
        return count;
    }

    public override void SetLength(long length) => throw Unsupported("SetLength");

    public override void WriteByte(byte value) => throw Unsupported("WriteByte");

    public override void Write(byte[] buffer, int startIndex, int length) => throw Unsupported("Write");

    public override void Flush() => throw Unsupported("Flush");

    public override void Close()
    {
        _fileStream.Dispose();
        _package.Dispose();
    }

    static string Without(string prefix, string text) =>
        text.StartsWith(prefix, StringComparison.Ordinal) ? text[prefix.Length..] : text;

    static FrameworkException Unsupported(string what) => new($"{what} is not supported in AndroidFileClusterStream.");
}
