/*
 * Checks the stream that enciphers bundles behind a 44-byte header: the mark ORPK, the version,
 * the minimum app version and a 32-byte salt. Positions and lengths seen by a caller start after
 * that header. One constructor form reads an existing file and checks its header, the other, given
 * versions, writes a new one. The Write helper makes the files for these tests and for
 * BundleFileTests.
 */
using Lumo.AssetBundles;

namespace Lumo.Client.Tests;

public class BundleStreamTests
{
    // Worked out with another implementation of the ciphers, for the default keys and the stored salt 0, 1, 2 ...
    [Theory]
    [InlineData(0, "f1e40199ce9581c6")]
    [InlineData(1024, "aeac7459756226c4")]
    [InlineData(16380, "b7d1287ef1e40199")]
    [InlineData(16384, "f1e40199ce9581c6")]
    public void Zeros_read_as_the_known_keystream(int position, string expected)
    {
        // Enciphered zeros show the bare keystream, which starts again after 16384 bytes: at 16380
        // the last four bytes of a round are followed by f1e40199, the first four of the next.
        byte[] file =
            [.. "ORPK"u8, .. new byte[8], .. Enumerable.Range(0, 32).Select(i => (byte)i), .. new byte[20000]];
        using var stream = new LumoAssetBundleStream(new MemoryStream(file)) { Position = position };
        var buffer = new byte[12];

        // Reading to offset 2 of a 12-byte buffer must leave two zero bytes untouched at either
        // end.
        Assert.Equal(8, stream.Read(buffer, 2, 8));
        Assert.Equal($"0000{expected}0000", Convert.ToHexStringLower(buffer));
    }

    [Fact]
    public void Each_file_has_its_own_salt_and_reads_back()
    {
        var plain = new byte[40001];
        new Random(1).NextBytes(plain);
        // Each call gets a copy, because writing enciphers the array it is given and would spoil
        // plain for the comparison below. The 40001 bytes span more than two rounds of the
        // keystream, and reads of 999 do not line up with them.
        byte[][] files = [Write([.. plain]), Write([.. plain])];

        Assert.NotEqual(files[0][44..], files[1][44..]);
        foreach (var file in files)
        {
            Assert.Equal([.. "ORPK"u8, 7, 0, 0, 0, 100, 0, 0, 0], file[..12]);
            using var stream = new LumoAssetBundleStream(new MemoryStream(file));
            var read = new MemoryStream();
            stream.CopyTo(read, bufferSize: 999);
            Assert.Equal(plain, read.ToArray());
        }
    }

    [Fact]
    public void Writing_enciphers_the_callers_bytes_unless_the_file_is_plain()
    {
        byte[] data = [1, 2, 3, 4, 5, 6, 7, 8];
        // The plain write has to come first, since the enciphering one below changes data itself.
        Assert.Equal([1, 2, 3, 4, 5, 6, 7, 8], Write(data, encrypted: false)[44..]);
        Assert.Equal(Write(data)[44..], data);
    }

    /// <summary>
    /// A target before the content stops at 0: from position 2, -100 would lead to -98 and gives 0,
    /// while 1 gives 3. In the file itself that is byte 44 or later.
    /// </summary>
    [Theory]
    [InlineData(-5, SeekOrigin.Begin, 0)]
    [InlineData(-10, SeekOrigin.End, 0)]
    [InlineData(-100, SeekOrigin.Current, 0)]
    [InlineData(1, SeekOrigin.Current, 3)]
    [InlineData(0, SeekOrigin.End, 5)]
    public void Seeking_never_reaches_the_header(long offset, SeekOrigin origin, long expected)
    {
        var file = new MemoryStream(Write(new byte[5]));
        using var stream = new LumoAssetBundleStream(file) { Position = 2 };

        Assert.Equal(expected, stream.Seek(offset, origin));
        Assert.Equal(44 + expected, file.Position);
    }

    [Fact]
    public void What_is_no_bundle_is_refused()
    {
        var empty = Write([]);
        Assert.Equal(0, new LumoAssetBundleStream(new MemoryStream(empty)).Length);

        // Assert.Throws wants the exact type, so a bad header must raise FileLoadException, and an
        // unusable stream IOException itself rather than that subclass.
        Assert.Throws<FileLoadException>(() => new LumoAssetBundleStream(new MemoryStream(empty[..43])));
        Assert.Throws<FileLoadException>(
            () => new LumoAssetBundleStream(new MemoryStream([.. "orpk"u8, .. empty[4..]])));
        Assert.Throws<IOException>(() => new LumoAssetBundleStream(null));
        Assert.Throws<IOException>(() => new LumoAssetBundleStream(new MemoryStream(empty, writable: false), 1, 0));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_reader_never_writes_and_closes_its_file_only_when_told(bool autoDispose)
    {
        var bytes = Write([1, 2, 3]);
        // The file wraps a copy, so a stray write could not change the expected bytes as well.
        // Writing to a reader is ignored without an exception.
        var file = new MemoryStream([.. bytes]);
        using (var stream = new LumoAssetBundleStream(file, autoDispose: autoDispose)) stream.Write([9, 9], 0, 2);

        Assert.Equal(bytes, file.ToArray());
        Assert.Equal(!autoDispose, file.CanRead);
    }

    /// <summary>
    /// Enciphers data in place, so pass a copy if the plain bytes are needed later. The array is
    /// taken after the stream is disposed, which works even when that closed the file.
    /// </summary>
    internal static byte[] Write(byte[] data, bool encrypted = true)
    {
        var file = new MemoryStream();
        using (var stream = new LumoAssetBundleStream(file, version: 7, minAppVer: 100, encrypted))
            stream.Write(data, 0, data.Length);
        return file.ToArray();
    }
}
