/*
 * Pins down the static helpers of Utility with literal inputs and results, above all at bounds, on
 * overflow and for refused calls. Screen DPI, the compression helper, the JSON helper and the
 * marshalling cache are set by static calls, so order inside a test matters: the refusal for a
 * missing DPI or compression helper is checked before one is set. Pair and Gzip supply the padded
 * record and the codec.
 */
using System.IO.Compression;

namespace Orvin.Foundation.Tests;

public class UtilityTests : EngineTest
{
    /// <summary>
    /// Characters above U+007F count as full units, the others as halves, two to a unit, rounded
    /// down: "abc" gives 3 / 2 = 1. Bytes are counted per UTF-16 unit, so the emoji's two
    /// surrogates make 2 × 3 = 6, not the 4 of UTF-8.
    /// </summary>
    [Theory]
    [InlineData("", 0, 0, 0)]
    [InlineData("abc", 1, 3, 3)]
    [InlineData("你好a", 2, 1, 7)]
    [InlineData("\u007F\u0080\u07FF\u0800", 3, 1, 8)]
    [InlineData("😀", 2, 0, 6)]
    public void Lengths_in_both_widths(string text, int units, int halves, int bytes) =>
        Assert.Equal((units, halves, bytes),
            (Utility.Text.GetLengthInSBC(text, out var counted), counted, Utility.Text.GetLengthInDBC(text)));

    [Fact]
    public void Widths_convert_back_except_for_control_characters()
    {
        // Widening adds 0xFEE0, so the tab 0x09 becomes U+FEE9; the space goes to U+3000 instead,
        // and U+007F stays.
        Assert.Equal("！\u3000～\uFEE9\u007F中", Utility.Text.ToSBC("! ~\t\u007F中"));
        // U+FEE9, U+FF00 and U+FF5F lie outside U+FF01 to U+FF5E and stay, so a widened tab does
        // not come back.
        Assert.Equal("! ~\uFEE9\uFF00\uFF5F", Utility.Text.ToDBC("！\u3000～\uFEE9\uFF00\uFF5F"));
    }

    [Fact]
    public void Numbers_keep_their_bits_and_stay_inside_the_buffer()
    {
        var buffer = new byte[8];
        Utility.Converter.GetBytes(1f, buffer, 2);
        // A long fills all 8 bytes, so only start 0 fits; int.MaxValue makes a plain sum of start
        // and size overflow. The next comparison shows that the refused calls wrote nothing.
        Assert.All([-1, 1, int.MaxValue],
            start => Refused("Start index is invalid.", () => Utility.Converter.GetBytes(-1L, buffer, start)));
        Assert.Equal([0, 0, 0, 0, 0x80, 0x3F, 0, 0], buffer);
        Assert.Equal(ulong.MaxValue, Utility.Converter.GetUInt64(Utility.Converter.GetBytes(-1L)));
        Assert.Equal([0x2D, 0x4E], Utility.Converter.GetBytes('中'));
        Assert.Equal(3, Utility.Converter.GetBytes("中", buffer, 5));
        // Two of the character's three UTF-8 bytes decode to a single replacement character.
        Assert.Equal("\uFFFD", Utility.Converter.GetString(buffer, 5, 2));

        Refused("You must set screen DPI first.", () => Utility.Converter.GetInchesFromPixels(1));
        // 254 dots per inch are 100 per centimetre, so 100 pixels give 1.
        Utility.Converter.ScreenDpi = 254;
        Assert.Equal(1, Utility.Converter.GetCentimetersFromPixels(100));
    }

    [Fact]
    public void Records_are_marshalled_with_clean_padding()
    {
        Utility.Marshal.FreeCachedHGlobal();
        // Leaves 0xFF bytes in the cached memory, so padding that is not cleared would show in the
        // Pair below.
        Utility.Marshal.StructureToBytes(-1L);
        var bytes = Utility.Marshal.StructureToBytes(new Pair(1, 2), 10);

        Assert.Equal([1, 0, 0, 0, 2, 0, 0, 0, 0, 0], bytes);
        Assert.Equal(new Pair(1, 2), Utility.Marshal.BytesToStructure<Pair>(bytes));
        Refused("Result length is not enough.", () => Utility.Marshal.StructureToBytes(new Pair(), bytes, 3));
        Refused("Structure size is invalid.", () => Utility.Marshal.BytesToStructure<Pair>(7, bytes));
        Assert.Equal(4096, Utility.Marshal.CachedHGlobalSize);
        // One byte more than the cache holds takes it to 8192, not to 4097.
        Utility.Marshal.EnsureCachedHGlobalSize(4097);
        Assert.Equal(8192, Utility.Marshal.CachedHGlobalSize);
    }

    [Fact]
    public void The_xor_key_counts_from_the_start_of_the_array()
    {
        // The key index is the array index modulo the key length: index 1 takes key[1] = 2, index
        // 2 takes key[0] = 1.
        Assert.Equal([0, 2, 1, 2, 0], Utility.Encryption.GetXorBytes(new byte[5], 1, 3, [1, 2]));
        Assert.Equal(220, Utility.Encryption.GetQuickXorBytes(new byte[300], [1]).Count(value => value == 1));
        Refused("Start index or length is invalid.", () => Utility.Encryption.GetQuickSelfXorBytes(new byte[219], [1]));
    }

    [Fact]
    public void Compression_checks_first_and_wraps_failures()
    {
        // Must run before a helper is set. The missing helper is reported, not the null stream.
        Refused("Compressed helper is invalid.", () => Utility.Compression.Decompress((Stream)null!));
        Utility.Compression.SetCompressionHelper(new Gzip());

        Assert.Equal([2, 3], Utility.Compression.Decompress(Utility.Compression.Compress([1, 2, 3], 1, 2)!));
        Assert.Null(Utility.Compression.Compress(Stream.Null));
        // Offset plus length overflows to a negative number here, which a plain comparison with
        // the array length would let through.
        Refused("Offset or length is invalid.", () => Utility.Compression.Compress([1], 1, int.MaxValue));
        var failure = Assert.Throws<FrameworkException>(() => Utility.Compression.Decompress([1, 2, 3]));
        // The fixed text takes 35 characters, so 60 reach into the inner exception's type name and
        // leave its stack trace out.
        Assert.Equal($"Can not decompress with exception '{failure.InnerException}'"[..60], failure.Message[..60]);
    }

    [Fact]
    public void Asynchronous_json_ends_at_once_and_fails_through_its_task()
    {
        Assert.True(Utility.Json.ToObjectAsync<int[]>("[1]").IsCompletedSuccessfully);
        // Malformed JSON must not throw at the call; the exception travels in the task.
        Assert.True(Utility.Json.ToObjectAsync<int[]>("[1").IsFaulted);
        Assert.Equal("{Type:System.Int32[],[1]}", Utility.PrintObject(new[] { 1 }));
        Utility.Json.SetJsonHelper(null);
        Refused("JSON helper is invalid.", () => Utility.Json.ToJson(1));
    }

    /// <summary>
    /// An address with a scheme stays as it is, only the last extension goes, and the dot in the
    /// folder "x.old" is not taken for one.
    /// </summary>
    [Theory]
    [InlineData("/data/a.tar.gz", "file:///data/a.tar.gz", "/data/a.tar")]
    [InlineData(@"C:\dir\a", "file:///C:/dir/a", @"C:\dir\a")]
    [InlineData("jar:file:///x.old/a", "jar:file:///x.old/a", "jar:file:///x.old/a")]
    [InlineData(".hidden", "file:///.hidden", "")]
    [InlineData(null, null, null)]
    public void Paths(string? path, string? remote, string? bare) =>
        Assert.Equal((remote, bare), (Utility.Path.GetRemotePath(path), Utility.Path.RemoveFileExtension(path)));

    [Fact]
    public void Only_folders_without_files_are_removed()
    {
        Directory.CreateDirectory(Folder["tree/empty/deeper"]);
        var file = Folder.Write("tree/full/file", "");
        // The remaining file makes the answer false, yet the empty branch beside it is gone.
        Assert.False(Utility.Path.RemoveEmptyDirectory(Folder["tree"]));
        Assert.Equal([Folder["tree/full"]], Directory.GetDirectories(Folder["tree"]));

        File.Delete(file);
        Assert.True(Utility.Path.RemoveEmptyDirectory(Folder["tree"]));
    }

    [Fact]
    public void Trees_are_walked_depth_first()
    {
        var top = new SceneObject("top").Node;
        var deep = new SceneObject("twin", new SceneObject("mid", top).Node).Node;
        var shallow = new SceneObject("twin", top).Node;
        Utility.SetLayerRecursively(top, 5);

        // "mid" was added before the shallow twin, so its subtree is searched first.
        Assert.Same(deep, Utility.FindChildRecursively(top, "twin"));
        // The path leaves out a root that is an ancestor; one that is not gives the full path with
        // a leading slash.
        Assert.Equal(["mid/twin", "top/mid/twin", "/top/mid/twin"],
            new[] { top, null, shallow }.Select(root => Utility.GetPath(deep, root)));
        // Layer 5 is bit 32, and 37 = 32 + 4 + 1 contains it.
        Assert.True(Utility.Includes(1 << deep.Object.Layer, 37));
    }

    [Theory]
    [InlineData("#f80", "FF8800FF")]
    [InlineData("#01020304", "01020304")]
    [InlineData("Teal", "008080FF")]
    [InlineData("FF0000", "00000000")]
    [InlineData(null, "00000000")]
    public void Colours(string? text, string digits) =>
        Assert.Equal(digits, Utility.ColorToHexString(Utility.HexStringToColor(text)));

    /// <summary>
    /// Marshals to 8 bytes: the byte, three of padding, then the int.
    /// </summary>
    readonly record struct Pair(byte Small, int Large);

    sealed class Gzip : Utility.Compression.ICompressionHelper
    {
        public bool Compress(byte[] bytes, int offset, int length, Stream compressedStream)
        {
            // Disposal writes the end of the gzip data, while leaveOpen keeps the caller's stream
            // usable.
            using var zip = new GZipStream(compressedStream, CompressionMode.Compress, leaveOpen: true);
            zip.Write(bytes, offset, length);
            return true;
        }

        /// <summary>
        /// Makes Compress(Stream) answer null.
        /// </summary>
        public bool Compress(Stream stream, Stream compressedStream) => false;

        public bool Decompress(byte[] bytes, int offset, int length, Stream decompressedStream) =>
            Decompress(new MemoryStream(bytes, offset, length), decompressedStream);

        public bool Decompress(Stream stream, Stream decompressedStream)
        {
            new GZipStream(stream, CompressionMode.Decompress).CopyTo(decompressedStream);
            return true;
        }
    }
}
