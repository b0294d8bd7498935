/*
 * Checks a container that keeps many named files inside one disk file, made up of a header, a
 * table of used and free blocks, name slots, and data in whole clusters. The tests share _cluster
 * and the _disk beneath it, which Create and Reload replace together. Reload closes the container
 * and reads it back, so later checks see what really reached the disk. After Close the container
 * is unusable until Reload or Create is called.
 */
using System.IO.Compression;
using Orvin.Foundation.FileCluster;
using Cluster = Orvin.Foundation.FileCluster.FileCluster;

namespace Orvin.Foundation.Tests;

public sealed class FileClusterTests : IDisposable
{
    const int Size = Cluster.ClusterSize;

    readonly TempFolder _folder = new();
    Cluster _cluster;
    Disk _disk;

    /// <summary>
    /// With 4 files and 8 blocks the tables take 20 + 8 × 12 + 4 × 256 = 1140 bytes, which fit into
    /// cluster 0, so data starts at cluster 1.
    /// </summary>
    public FileClusterTests() => Create(4, 8);

    string BoxPath => _folder["box"];

    public void Dispose()
    {
        _cluster.Destroy();
        _folder.Dispose();
    }

    [Fact]
    public void The_file_has_its_fixed_layout()
    {
        Create(128, 256);
        Reload();
        var content = Bytes(5000);
        Assert.True(_cluster.WriteFile("a", content));
        var file = Close();

        // The tables take 20 + 256 × 12 + 128 × 256 = 35,860 bytes, rounded up to nine clusters;
        // the 5000 bytes of content add two more.
        Assert.Equal(11 * Size, file.Length);
        Assert.Equal("4F524600", Convert.ToHexString(file, 0, 4));
        // Little-endian numbers: 128 files, 256 blocks and 1 entry, then that entry with slot 0,
        // cluster 9 and length 5000 (0x1388).
        Assert.Equal("800000000001000001000000" + "000000000900000088130000", Convert.ToHexString(file, 8, 24));
        // The first name slot follows the 256 entries, at 20 + 3072 = 3092. It holds the name's
        // length and then its bytes, the first of them XORed with byte 4 of the header.
        Assert.Equal([1, (byte)('a' ^ file[4])], file[3092..3094]);
        Assert.Equal(content, file[(9 * Size)..][..5000]);
    }

    [Theory]
    [InlineData("abc"), InlineData("acb"), InlineData("bac"), InlineData("bca"), InlineData("cab"), InlineData("cba")]
    public void Freed_neighbours_merge_and_are_split_again(string order)
    {
        // One byte short of a cluster still takes a whole one, so the files fill clusters 1 to 3.
        foreach (var name in "abc") _cluster.WriteFile($"{name}", Bytes(Size - 1));
        foreach (var name in order) _cluster.DeleteFile($"{name}");
        Reload();

        _cluster.WriteFile("small", Bytes(100));
        _cluster.WriteFile("large", Bytes(2 * Size));
        // Only if the three holes became one can "small" take cluster 1 and "large" clusters 2 and
        // 3; otherwise the disk file would have to grow past four clusters.
        Assert.Equal([Size, 2 * Size], _cluster.GetAllFileInfos().Select(file => file.Offset));
        Assert.Equal(4 * Size, _disk.Length);
    }

    [Fact]
    public void The_smallest_hole_that_fits_is_taken()
    {
        // The wall keeps the two holes from merging. "three" takes clusters 1 to 3, the wall 4 and
        // "two" 5 and 6.
        foreach (var (name, clusters) in new[] { ("three", 3), ("wall", 1), ("two", 2) })
        {
            _cluster.WriteFile(name, Bytes(clusters * Size));
        }
        var hole = _cluster.GetFileInfo("two").Offset;
        _cluster.DeleteFile("three");
        _cluster.DeleteFile("two");

        // One byte over a cluster needs two, so the later, exact hole must win over the earlier
        // one of three clusters.
        _cluster.WriteFile("new", Bytes(Size + 1));
        Assert.Equal(hole, _cluster.GetFileInfo("new").Offset);
    }

    [Fact]
    public void A_full_container_refuses_without_changing()
    {
        Create(2, 3);
        // Names differ by case, so "A" takes the second and last name.
        Assert.True(_cluster.WriteFile("a", Bytes(3 * Size)) && _cluster.WriteFile("A", Bytes(1)));
        Assert.False(_cluster.WriteFile("third", Bytes(1)));
        // New content is stored before the old is released. The table of three is then full: "A",
        // the new "a" and the hole of three clusters that the old one leaves.
        Assert.True(_cluster.WriteFile("a", [7]));

        var before = Close();
        Reload();
        Assert.False(_cluster.WriteFile("a", Bytes(1)), "splitting needs room in the table");
        Assert.False(_cluster.WriteFile("a", Bytes(4 * Size)), "growing needs an entry");
        Assert.Equal(before, Close());
    }

    [Theory]
    [InlineData(1), InlineData(2), InlineData(3)]
    public void Random_traffic_agrees_with_a_dictionary_across_reloads(int seed)
    {
        Create(12, 64);
        var random = new Random(seed);
        var model = new Dictionary<string, byte[]>();
        for (var step = 1; step <= 1500; step++)
        {
            var (name, other) = ($"文件{random.Next(16)}", $"文件{random.Next(16)}");
            // The length is 0 to 3 clusters, less one byte, exact or plus one, where rounding
            // could go wrong. Bytes returns at least one byte, so the range [1..] is valid even
            // when the count is 0, and gives an empty file.
            var content = Bytes(random.Next(4) * Size + random.Next(-1, 2) + 1, step)[1..];
            switch (random.Next(5))
            {
                case 0:
                    Assert.Equal(model.Remove(name), _cluster.DeleteFile(name));
                    break;
                // A draw of two equal names falls through to the write below.
                case 1 when name != other:
                    var renames = model.ContainsKey(name) && !model.ContainsKey(other);
                    Assert.Equal(renames, _cluster.RenameFile(name, other));
                    if (renames && model.Remove(name, out var moved)) model[other] = moved;
                    break;
                default:
                    // Replacing a file needs no further name, but a new one is refused once 12
                    // exist; the 16 possible names make that happen.
                    var fits = model.ContainsKey(name) || model.Count < 12;
                    Assert.Equal(fits,
                        step % 2 == 0
                            ? _cluster.WriteFile(name, content)
                            : _cluster.WriteFile(name, new MemoryStream(content)));
                    if (fits) model[name] = content;
                    break;
            }

            if (step % 50 != 0) continue;
            Reload();
            Assert.Equal(model.Count, _cluster.FileCount);
            Assert.All(
                model, file => Assert.True(file.Value.AsSpan().SequenceEqual(_cluster.ReadFile(file.Key)), file.Key));
        }
        // Twelve files of at most four clusters need 48, so freed space has to be reused to stay
        // within 64 after 1500 steps.
        Assert.InRange(_disk.Length, 0, 64 * Size);
    }

    [Fact]
    public void Reads_are_cut_to_the_file_and_checked_against_the_buffer()
    {
        // Storing starts at index 1 of the array, so the file holds 1 to 5.
        _cluster.WriteFile("f", [0, 1, 2, 3, 4, 5], 1);
        _cluster.WriteFile("empty", []);
        var buffer = new byte[4];
        var sink = new MemoryStream();

        Assert.Equal([4, 5], _cluster.ReadFileSegment("f", 3, int.MaxValue));
        // A position past the end gives an empty array, while null is kept for a missing file.
        Assert.Empty(_cluster.ReadFileSegment("f", int.MaxValue, 1)!);
        Assert.Empty(_cluster.ReadFile("empty")!);
        Assert.Null(_cluster.ReadFile("F"));
        Assert.Equal((3, 0), (_cluster.ReadFile("f", buffer, 1), _cluster.ReadFile("F", buffer)));
        Assert.Equal([0, 1, 2, 3], buffer);
        Assert.Equal(2, _cluster.ReadFileSegment("f", 1, sink, 2));
        Assert.Equal([2, 3], sink.ToArray());

        // 1 + int.MaxValue wraps to a negative number, so a plain comparison of the sum with the
        // buffer's length would let this through.
        Refused("Start index or length is invalid.", () => _cluster.ReadFile("f", buffer, 1, int.MaxValue));
        Refused("Index is invalid.", () => _cluster.ReadFileSegment("f", -1, -1));
        // The name is invalid too, but the buffer is checked first.
        Refused("Buffer is invalid.", () => _cluster.ReadFile("", (byte[])null!));
        Refused("Stream is not writable.", () => _cluster.ReadFile("f", new MemoryStream([], writable: false)));
    }

    [Fact]
    public void Names_are_limited_in_bytes()
    {
        // Each of these characters takes three bytes in UTF-8, so 85 of them make 255, the largest
        // length a single byte can hold.
        var longest = new string('字', 85);
        Assert.True(_cluster.WriteFile(longest, [1]));
        Refused($"Name '{longest}x' is too long.", () => _cluster.WriteFile(longest + "x", [1]));
        Refused($"New name '{longest}x' is too long.", () => _cluster.RenameFile(longest, longest + "x"));
        // Half of a surrogate pair cannot be encoded as UTF-8.
        Refused("Name is invalid.", () => _cluster.WriteFile("\uD800", [1]));
        Reload();
        Assert.Equal(longest, Assert.Single(_cluster.GetAllFileInfos()).Name);
    }

    [Theory]
    [InlineData(5000)]
    [InlineData((1L << 32) + 10)]
    public void A_stream_that_holds_less_than_it_claims_stores_nothing(long claimed)
    {
        _cluster.WriteFile("f", [1]);
        Assert.False(_cluster.WriteFile("f", new Boaster(claimed)));
        Assert.True(_cluster.WriteFile("g", Bytes(5000)));

        Reload();
        Assert.Equal([1], _cluster.ReadFile("f"));
        // "f" has cluster 1 and "g" clusters 2 and 3, so the failed write has left no space
        // occupied.
        Assert.Equal(4 * Size, _disk.Length);
    }

    [Fact]
    public void A_full_disk_leaves_a_sound_container()
    {
        _disk.Full = true;
        Assert.False(_cluster.WriteFile("f", [1]));
        // Reload opens a new Disk whose Full is false, so the next write finds room again.
        Reload();
        Assert.True(_cluster.WriteFile("f", [1]));
        Assert.Null(Cluster.Create(
            "other", FileClusterAccess.Write, new Disk(_folder["other"], createNew: true) { Full = true }, 1, 1));
    }

    [Fact]
    public void A_failed_export_keeps_the_old_file()
    {
        var target = _folder["out/deep/file"];
        _cluster.WriteFile("f", _folder.Write("source", "first"));
        _cluster.WriteFile("g", Bytes(2 * Size));
        Assert.True(_cluster.SaveAsFile("f", target));

        // "g" fills the last two clusters completely, so the byte cut off belongs to its content.
        _disk.SetLength(_disk.Length - 1);
        Assert.False(_cluster.SaveAsFile("g", target));
        Assert.Throws<EndOfStreamException>(() => _cluster.ReadFile("g"));
        // Single also proves that no partly written file stays beside the old one.
        Assert.Equal("first", File.ReadAllText(Assert.Single(Directory.GetFiles(_folder["out/deep"]))));
    }

    // Entries begin at 20, 32 and 44 (slot, cluster, length), the name slots at 116 and 372.
    [Theory]
    [InlineData("magic", 0, 0x0046524E)]
    [InlineData("version", 0, 0x0146524F)]
    [InlineData("no files", 8, 0)]
    [InlineData("more files than blocks", 8, 9)]
    [InlineData("table beyond 32 bits", 12, int.MaxValue)]
    [InlineData("table beyond the file", 12, 100_000)]
    [InlineData("too many entries", 16, 9)]
    [InlineData("negative entries", 16, -1)]
    [InlineData("entry never written", 16, 4)]
    [InlineData("slot beyond the table", 20, 4)]
    [InlineData("slot without a name", 20, 2)]
    [InlineData("slot used twice", 32, 0)]
    [InlineData("data inside the tables", 24, 0)]
    [InlineData("negative cluster", 24, -1)]
    [InlineData("data beyond the file", 24, int.MaxValue)]
    [InlineData("overlapping files", 28, Size + 1)]
    [InlineData("negative length", 28, -1)]
    [InlineData("huge length", 28, int.MaxValue)]
    [InlineData("free space over a file", 48, 1)]
    [InlineData("free space of odd size", 52, 100)]
    public void A_damaged_table_is_refused(string damage, int offset, int value)
    {
        var file = Sample();
        // Overwrites four bytes of an otherwise valid container. For example, Size + 1 at offset
        // 28 makes "a" reach into cluster 2, which belongs to "b".
        BitConverter.TryWriteBytes(file.AsSpan(offset), value);
        Assert.False(Loads(file), damage);
    }

    [Fact]
    public void Cut_files_and_doubled_names_are_refused()
    {
        var file = Sample();
        Assert.True(Loads(file));
        // The cuts fall before the header, one byte short of its end, in the first entry, in the
        // first name slot, after the tables and just before the last data byte.
        Assert.All([0, 19, 30, 200, Size, file.Length - 1], length => Assert.False(Loads(file[..length])));

        // Copies the slot of "a" over that of "b", so two files carry one name.
        Array.Copy(file, 116, file, 372, 256);
        Assert.False(Loads(file));
    }

    [Fact]
    public void Any_flipped_bit_is_refused_or_leaves_a_container_that_works()
    {
        var sample = Sample();
        // Covers the 20 bytes of the header and the three entries of 12 bytes each.
        for (var bit = 0; bit < 56 * 8; bit++)
        {
            var file = sample.ToArray();
            file[bit / 8] ^= (byte)(1 << bit % 8);
            if (!Loads(file)) continue;

            // A flip may load with other names or lengths, so the contents are compared with what
            // this altered container gives, not with the sample.
            var before = _cluster.GetAllFileInfos()
                .ToDictionary(info => info.Name!, info => _cluster.ReadFile(info.Name!));
            _cluster.WriteFile("added", Bytes(Size));
            Reload();
            Assert.All(before, old => Assert.Equal(old.Value, _cluster.ReadFile(old.Key)));
        }
    }

    [Fact]
    public void A_container_inside_a_package_can_be_read_only()
    {
        Sample();
        using (var zip = ZipFile.Open(_folder["app.apk"], ZipArchiveMode.Create))
        {
            zip.CreateEntryFromFile(BoxPath, "assets/data/box");
        }
        var path = $"jar:file://{_folder["app.apk"]}!/assets/data/box";
        var helper = new DefaultFileClusterHelper();

        using var packed = Cluster.Load(path, FileClusterAccess.Read,
            helper.CreateFileClusterStream(path, FileClusterAccess.Read, createNew: false));
        // "b" lies behind "a", so reading it first forces the stream to go back inside a
        // compressed entry.
        Assert.Equal(Bytes(10, 'b'), packed.ReadFile("b"));
        Assert.Equal(Bytes(10, 'a'), packed.ReadFile("a"));
        Refused("'Write' is not supported in AndroidFileClusterStream.",
            () => helper.CreateFileClusterStream(path, FileClusterAccess.Write, true));
        Refused("Can not find split flag in full path.",
            () => helper.CreateFileClusterStream("jar:x", FileClusterAccess.Read, false));
    }

    /// <summary>
    /// Repeatable content: equal counts and seeds give equal bytes. The result has at least one
    /// byte, even for a count of 0.
    /// </summary>
    static byte[] Bytes(int count, int seed = 0)
    {
        var bytes = new byte[Math.Max(1, count)];
        new Random(seed).NextBytes(bytes);
        return bytes;
    }

    /// <summary>The files "a" and "b" in clusters 1 and 2, and a free cluster 3.</summary>
    byte[] Sample()
    {
        // The character also serves as the seed, so "a" holds Bytes(10, 'a').
        foreach (var name in "abc") _cluster.WriteFile($"{name}", Bytes(10, name));
        _cluster.DeleteFile("c");
        return Close();
    }

    bool Loads(byte[] file)
    {
        // After a refused file _cluster is still the destroyed container, so Destroy runs on it
        // again here and in Reload.
        _cluster.Destroy();
        File.WriteAllBytes(BoxPath, file);
        if (Record.Exception(Reload) is not { } failure) return true;

        Assert.Equal($"File system '{BoxPath}' is invalid.", Assert.IsType<FrameworkException>(failure).Message);
        // Refusing a file must not alter it.
        Assert.Equal(file, File.ReadAllBytes(BoxPath));
        return false;
    }

    void Create(int files, int blocks)
    {
        // Null only on the first call, from the constructor.
        _cluster?.Destroy();
        _cluster = Cluster.Create(
            BoxPath, FileClusterAccess.ReadWrite, _disk = new Disk(BoxPath, createNew: true), files, blocks)!;
    }

    void Reload()
    {
        // The old container must let go of the file before a new stream opens it.
        _cluster.Destroy();
        _cluster = Cluster.Load(BoxPath, FileClusterAccess.ReadWrite, _disk = new Disk(BoxPath, createNew: false));
    }

    byte[] Close()
    {
        _cluster.Destroy();
        return File.ReadAllBytes(BoxPath);
    }

    /// <summary>
    /// A real file stream, kept in _disk so that a test can read or cut its length, or make it act
    /// as a full disk.
    /// </summary>
    sealed class Disk(string path, bool createNew)
        : CommonFileClusterStream(path, FileClusterAccess.ReadWrite, createNew)
    {
        public bool Full;

        /// <summary>
        /// When Full is set the exception is thrown before the base method runs, so the file keeps
        /// its length.
        /// </summary>
        public override void SetLength(long length) =>
            base.SetLength(Full ? throw new IOException("No space left.") : length);
    }

    /// <summary>
    /// Holds ten bytes whatever length it claims, so reading ends early.
    /// </summary>
    sealed class Boaster(long claimed) : MemoryStream(new byte[10])
    {
        public override long Length => claimed;
    }
}
