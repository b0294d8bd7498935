using System.Buffers.Binary;
using System.Security.Cryptography;
using System.Text;

namespace Lumo.AssetBundles;

/// <summary>
/// The data of a bundle file as a plain stream. The file is a header of 44 bytes (magic, version, minimum app version
/// or check stamp, masked salt) and then the data, XORed with a repeating keystream. Position 0 is the first data byte.
/// </summary>
public class LumoAssetBundleStream : Stream
{
    const int headerSize = AssetManager.dataOffset;
    const int SaltSize = 32;
    const int KeystreamSize = 16384;
    const int KeyRounds = 100, KeySize = 16, KeystreamTextOffset = 1024;

    readonly string _assetBundleKey = BundleKeys.PassPhrase;
    readonly string _saltXorKey = BundleKeys.SaltMask;
    readonly Stream _originalStream;
    readonly byte[] _salt = new byte[SaltSize];
    readonly byte[] _realSalt = new byte[SaltSize];
    readonly bool _encrypted;
    bool _writable;
    byte[]? _xorbuf;

    /// <summary>Whether the wrapped stream is disposed together with this one.</summary>
    public bool autoDispose = true;

    /// <summary>Opens a bundle file for reading.</summary>
    /// <exception cref="FileLoadException">The stream cannot be read or does not begin with a bundle
    /// header.</exception>
    public LumoAssetBundleStream(Stream? stream, bool encrypted = true, bool autoDispose = false)
    {
        _originalStream = stream ?? throw new IOException();
        if (!InitRead())
            throw new FileLoadException();
        _encrypted = encrypted;
        this.autoDispose = autoDispose;
        _xorbuf = encrypted ? BuildKeystream() : null;
    }

    /// <summary>Writes a new header with a fresh salt; the stream is then ready to take data.</summary>
    public LumoAssetBundleStream(Stream? stream, int version, int minAppVer, bool encrypted = true)
    {
        _originalStream = stream ?? throw new IOException();
        this.version = version;
        appVer = minAppVer;
        InitWrite();
        _encrypted = encrypted;
        _xorbuf = encrypted ? BuildKeystream() : null;
    }

    internal static ReadOnlySpan<byte> Magic => "ORPK"u8;

    public int version { get; private set; }

    /// <summary>The minimum app version of a published file; the last-check stamp of a cached one.</summary>
    public int appVer { get; private set; }

    public override bool CanRead => _originalStream.CanRead;

    public override bool CanSeek => _originalStream.CanSeek;

    public override bool CanWrite => _writable;

    public override long Length => _originalStream.Length - headerSize;

    public override long Position
    {
        get => _originalStream.Position - headerSize;
        set => _originalStream.Position = value + headerSize;
    }

    /// <summary>SHA-256 of the text in UTF-16LE.</summary>
    public static byte[] SHA256String(string text) => SHA256.HashData(Encoding.Unicode.GetBytes(text));

    /// <summary>Applies the keystream in place; enciphering and deciphering are the same.</summary>
    public void cipher(byte[] buffer, int offset, int count, long streamPos)
    {
        ObjectDisposedException.ThrowIf(_xorbuf == null, this);
        Span<byte> rest = buffer.AsSpan(offset, count);
        for (int at = (int)(streamPos & (KeystreamSize - 1)); !rest.IsEmpty; at = 0)
        {
            int run = Math.Min(rest.Length, KeystreamSize - at);
            Xor(rest[..run], _xorbuf.AsSpan(at, run));
            rest = rest[run..];
        }
    }

    public override void Flush() => _originalStream.Flush();

    /// <summary>Never goes below position 0.</summary>
    public override long Seek(long offset, SeekOrigin origin)
    {
        long from = origin switch
        {
            SeekOrigin.Begin => 0,
            SeekOrigin.Current => Position,
            _ => Length,
        };
        return _originalStream.Seek(headerSize + Math.Max(0, from + offset), SeekOrigin.Begin) - headerSize;
    }

    public override void SetLength(long value)
    {
        if (value < 0)
            throw new IOException();
        _originalStream.SetLength(value + headerSize);
    }

    /// <summary>The whole requested range is changed, also where fewer bytes arrive.</summary>
    public override int Read(byte[] buffer, int offset, int count)
    {
        long position = Position;
        int read = _originalStream.Read(buffer, offset, count);
        if (_encrypted)
            cipher(buffer, offset, count, position);
        return read;
    }

    /// <summary>Leaves the caller's bytes enciphered. Does nothing on a stream that was opened for reading.</summary>
    public override void Write(byte[] buffer, int offset, int count)
    {
        if (!_writable)
            return;
        if (_encrypted)
            cipher(buffer, offset, count, Position);
        _originalStream.Write(buffer, offset, count);
    }

    protected override void Dispose(bool disposing)
    {
        if (disposing)
        {
            _xorbuf = null;
            if (autoDispose)
                _originalStream.Dispose();
        }
        base.Dispose(disposing);
    }

    bool InitRead()
    {
        if (!_originalStream.CanRead || !_originalStream.CanSeek)
            return false;
        Span<byte> header = stackalloc byte[headerSize];
        _originalStream.Seek(0, SeekOrigin.Begin);
        if (_originalStream.ReadAtLeast(header, headerSize, throwOnEndOfStream: false) < headerSize
            || !header.StartsWith(Magic))
            return false;

        version = BinaryPrimitives.ReadInt32LittleEndian(header[AssetManager.assetVersionOffset..]);
        appVer = BinaryPrimitives.ReadInt32LittleEndian(header[AssetManager.assetMinAppVerOffset..]);
        header[AssetManager.saltOffset..].CopyTo(_salt);
        Mask(_salt, into: _realSalt);
        return true;
    }

    void InitWrite()
    {
        if (!_originalStream.CanWrite || !_originalStream.CanSeek)
            throw new IOException();
        RandomNumberGenerator.Fill(_realSalt);
        Mask(_realSalt, into: _salt);

        Span<byte> header = stackalloc byte[headerSize];
        Magic.CopyTo(header);
        BinaryPrimitives.WriteInt32LittleEndian(header[AssetManager.assetVersionOffset..], version);
        BinaryPrimitives.WriteInt32LittleEndian(header[AssetManager.assetMinAppVerOffset..], appVer);
        _salt.CopyTo(header[AssetManager.saltOffset..]);
        _originalStream.Seek(0, SeekOrigin.Begin);
        _originalStream.Write(header);
        _writable = true;
    }

    void Mask(byte[] from, byte[] into)
    {
        from.CopyTo(into, 0);
        Xor(into, SHA256String(_saltXorKey));
    }

    byte[] BuildKeystream()
    {
        // PBKDF1 with SHA-1.
        byte[] digest = [.. Encoding.UTF8.GetBytes(_assetBundleKey), .. _realSalt];
        for (int round = 0; round < KeyRounds; round++)
            digest = SHA1.HashData(digest);

        var plain = new byte[KeystreamSize];
        _realSalt.CopyTo(plain, 0);
        SHA256String(BundleKeys.KeystreamText).CopyTo(plain, KeystreamTextOffset);
        using var aes = Aes.Create();
        aes.Key = digest[..KeySize];
        return aes.EncryptEcb(plain, PaddingMode.None);
    }

    static void Xor(Span<byte> data, ReadOnlySpan<byte> key)
    {
        int i = 0;
        for (; i <= data.Length - Vector<byte>.Count; i += Vector<byte>.Count)
            (new Vector<byte>(data[i..]) ^ new Vector<byte>(key[i..])).CopyTo(data[i..]);
        for (; i < data.Length; i++)
            data[i] ^= key[i];
    }
}
