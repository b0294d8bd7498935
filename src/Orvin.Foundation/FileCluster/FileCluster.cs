/*
 * Stores named files inside one stream and keeps the lookup tables in memory. A name leads through
 * _fileDatas to a block index, and the block entry gives the offset, the length and the slot that
 * holds the name. Create starts with empty tables and Load fills them from the stream. Reads go
 * through SeekSegment, which moves the stream and cuts the length; both WriteFile methods go
 * through Store, which fills a new block before it gives up the old one. Changes to names and
 * blocks go to memory and stream together, so the two must stay in step.
 */
using System.Text;

namespace Orvin.Foundation.FileCluster;

/// <summary>
/// A container with fixed limits on files and blocks. Freed space is reused, the file never shrinks, and a file's old
/// content stays until the new one is written. It owns its stream. All containers together are for one thread.
/// </summary>
public sealed partial class FileCluster : BaseObject, IFileCluster
{
    public const int ClusterSize = 4096;

    /// <summary>The most whole clusters that the 32-bit length of an entry can hold.</summary>
    const int MaxFileLength = int.MaxValue / ClusterSize * ClusterSize;

    readonly FileClusterStream _stream;
    readonly byte[] _recordBuffer = new byte[StringSize];
    /// <summary>
    /// Maps a name to its index in _blockDatas.
    /// </summary>
    readonly Dictionary<string, int> _fileDatas = [];
    /// <summary>
    /// The position in this list is the block's identity, so a freed entry is emptied and reused
    /// instead of removed.
    /// </summary>
    readonly List<BlockData> _blockDatas = [];
    /// <summary>
    /// Maps a free block's length to the indexes that have it. Key 0 collects entries without
    /// space, ready for an empty file, a split or a new block.
    /// </summary>
    readonly GameMultiDictionary<int, int> _freeBlockIndexes = [];
    readonly Dictionary<int, StringData> _stringDatas = [];
    /// <summary>
    /// Slots given back by FreeString, which AllocString reuses in the order they were freed.
    /// </summary>
    readonly Queue<(int Slot, StringData Data)> _freeStringDatas = [];
    HeaderData _headerData;

    /// <summary>
    /// Only checks and keeps its arguments; Create then supplies the header, and Load reads the
    /// tables.
    /// </summary>
    FileCluster(string fullPath, FileClusterAccess access, FileClusterStream stream)
    {
        FrameworkException.ThrowIfEmpty(fullPath, "Full path is invalid.");
        FrameworkException.ThrowIf(access == FileClusterAccess.Unspecified, "Access is invalid.");
        FrameworkException.ThrowIfNull(stream, "Stream is invalid.");
        FullPath = fullPath;
        Access = access;
        _stream = stream;
    }

    public string FullPath { get; }

    public FileClusterAccess Access { get; }

    public int FileCount => _fileDatas.Count;

    public int MaxFileCount => _headerData.MaxFileCount;

    /// <summary>An empty container; none, with the stream closed, when it cannot be written.</summary>
    public static FileCluster? Create(
        string fullPath, FileClusterAccess access, FileClusterStream stream, int maxFileCount, int maxBlockCount)
    {
        FrameworkException.ThrowIf(maxFileCount < 1, "Max file count is invalid.");
        FrameworkException.ThrowIf(maxBlockCount < 1, "Max block count is invalid.");
        // Even an empty file takes up a block entry, so more files than blocks could never be
        // stored.
        FrameworkException.ThrowIf(maxFileCount > maxBlockCount, "Max file count can not larger than max block count.");
        var header = new HeaderData(maxFileCount, maxBlockCount);
        FrameworkException.ThrowIf(header.FileDataOffset > int.MaxValue, "Max block count is invalid.");

        var cluster = new FileCluster(fullPath, access, stream) { _headerData = header };
        try
        {
            cluster.WriteHeaderData();
            // Reserves the room in front of the file data, so that the first Grow places its block
            // behind it.
            stream.SetLength(header.FileDataOffset);
            stream.Flush();
            return cluster;
        }
        catch (Exception e) when (IsFileFailure(e))
        {
            cluster.Destroy();
            return null;
        }
    }

    /// <summary>A damaged file is refused and left as it is; the stream is closed then.</summary>
    public static FileCluster Load(string fullPath, FileClusterAccess access, FileClusterStream stream)
    {
        var cluster = new FileCluster(fullPath, access, stream);
        try
        {
            cluster.ReadTables();
            return cluster;
        }
        catch
        {
            cluster.Destroy();
            throw;
        }
    }

    public FileInfo GetFileInfo(string name)
    {
        // The default has offset 0 and length 0, which lets SeekSegment treat an unknown name as
        // an empty file.
        if (!HasFile(name)) return default;
        var block = _blockDatas[_fileDatas[name]];
        return new FileInfo(name, block.Offset, block.Length);
    }

    public FileInfo[] GetAllFileInfos() => [.. _fileDatas.Keys.Select(GetFileInfo)];

    public bool HasFile(string name)
    {
        FrameworkException.ThrowIfEmpty(name, "Name is invalid.");
        return _fileDatas.ContainsKey(name);
    }

    /// <summary>
    /// An unknown name gives null, while an offset at or past the end of a known file gives an
    /// empty array.
    /// </summary>
    public byte[]? ReadFileSegment(string name, int offset, int length)
    {
        CheckRead(name, offset);
        FrameworkException.ThrowIf(length < 0, "Length is invalid.");
        if (!HasFile(name)) return null;

        var buffer = new byte[SeekSegment(name, offset, length)];
        // The tables promised this many bytes, so a shorter read means that the stream has lost
        // its end. A partly filled array is not returned.
        if (_stream.Read(buffer, 0, buffer.Length) < buffer.Length)
        {
            throw new EndOfStreamException($"'{FullPath}' was cut short while open.");
        }
        return buffer;
    }

    public int ReadFileSegment(string name, int offset, byte[] buffer, int startIndex, int length)
    {
        CheckRead(name, offset);
        CheckBuffer(buffer, startIndex, length);
        // Arguments are evaluated before the call, so SeekSegment has already moved the stream
        // when Read starts.
        return _stream.Read(buffer, startIndex, SeekSegment(name, offset, length));
    }

    public int ReadFileSegment(string name, int offset, Stream stream, int length)
    {
        CheckRead(name, offset);
        FrameworkException.ThrowIfNull(stream, "Stream is invalid.");
        FrameworkException.ThrowIf(!stream.CanWrite, "Stream is not writable.");
        FrameworkException.ThrowIf(length < 0, "Length is invalid.");
        return _stream.Read(stream, SeekSegment(name, offset, length));
    }

    public bool WriteFile(string name, byte[] buffer, int startIndex, int length)
    {
        CheckWrite(name);
        CheckBuffer(buffer, startIndex, length);
        // The buffer and its start travel as the source argument, which lets the lambda be static
        // and capture nothing.
        return Store(name, length, (buffer, startIndex), static (target, source, count) =>
        {
            target.Write(source.buffer, source.startIndex, count);
            return count;
        });
    }

    public bool WriteFile(string name, Stream stream)
    {
        CheckWrite(name);
        FrameworkException.ThrowIfNull(stream, "Stream is invalid.");
        FrameworkException.ThrowIf(!stream.CanRead, "Stream is not readable.");
        // The stream must support Length and Position. At position 30 of 100 bytes 70 are stored;
        // a position past the end stores an empty file.
        var rest = Math.Max(0, stream.Length - stream.Position);
        return Store(name, rest, stream, static (target, source, count) => target.Write(source, count));
    }

    public bool SaveAsFile(string name, string filePath)
    {
        CheckRead(name, 0);
        FrameworkException.ThrowIfEmpty(filePath, "File path is invalid");
        if (!HasFile(name)) return false;

        // The content is written to a second file next to the target, which takes the target's
        // place only when complete.
        var beside = filePath + SafeFile.Unfinished;
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(filePath))!);
            // The inner block closes the file before it is moved or deleted.
            using (var file = File.Create(beside))
            {
                // A count below the stored length means an incomplete copy, so the target is not
                // replaced.
                if (this.ReadFile(name, file) != GetFileInfo(name).Length) return false;
            }
            File.Move(beside, filePath, overwrite: true);
            return true;
        }
        catch (Exception e) when (IsFileFailure(e))
        {
            return false;
        }
        finally
        {
            // After a successful move nothing is left here; on the other paths this removes the
            // partial copy.
            if (File.Exists(beside)) File.Delete(beside);
        }
    }

    public bool RenameFile(string oldName, string newName)
    {
        CheckWritable();
        FrameworkException.ThrowIfEmpty(oldName, "Old name is invalid.");
        CheckNewName(newName, "New name");
        if (oldName == newName) return true;
        // The new name is tested first, so a taken name ends the call before the old one is
        // removed.
        if (HasFile(newName) || !_fileDatas.Remove(oldName, out var index)) return false;

        var slot = _blockDatas[index].StringIndex;
        _fileDatas[newName] = index;
        // The block entry refers to the slot and not to the name, so a rename rewrites the slot
        // alone and moves no file data.
        StoreName(slot, _stringDatas[slot], newName);
        _stream.Flush();
        return true;
    }

    public bool DeleteFile(string name)
    {
        CheckWritable();
        FrameworkException.ThrowIfEmpty(name, "Name is invalid.");
        if (!_fileDatas.Remove(name, out var index)) return false;

        // The block goes first: one whose name is gone would make the whole container unreadable.
        var slot = _blockDatas[index].StringIndex;
        // FreeBlock overwrites the entry, which is why the slot number was read out beforehand.
        FreeBlock(index);
        FreeString(slot);
        _stream.Flush();
        return true;
    }

    /// <summary>
    /// FullPath survives this, and FileClusterManager still needs it to unregister the container
    /// and delete its file.
    /// </summary>
    protected override void OnDestroy()
    {
        _fileDatas.Clear();
        _blockDatas.Clear();
        _freeBlockIndexes.Clear();
        _stringDatas.Clear();
        _freeStringDatas.Clear();
        _stream?.Close();
    }

    /// <summary>
    /// Names the failures that Grow, Create and SaveAsFile turn into a result; other exceptions
    /// pass through them.
    /// </summary>
    static bool IsFileFailure(Exception e) =>
        SafeFile.IsFileError(e) || e is NotSupportedException or ArgumentException or FrameworkException;

    static void CheckBuffer(byte[] buffer, int startIndex, int length)
    {
        FrameworkException.ThrowIfNull(buffer, "Buffer is invalid.");
        FrameworkException.ThrowIfOutside(startIndex, length, buffer.Length, "Start index or length is invalid.");
    }

    static void CheckNewName(string name, string role)
    {
        // Half a surrogate pair would be stored as another name, perhaps one that is taken.
        if (string.IsNullOrEmpty(name) || !IsWellFormed(name)) throw new FrameworkException($"{role} is invalid.");
        // The limit counts bytes, not characters: 127 letters of two bytes each make 254 and fit,
        // 128 make 256 and do not.
        if (Encoding.UTF8.GetByteCount(name) > MaxNameLength)
        {
            throw new FrameworkException($"{role} '{name}' is too long.");
        }
    }

    /// <summary>
    /// Encoding replaces a lone surrogate, so such a name comes back different from the round trip.
    /// ASCII names skip that work.
    /// </summary>
    static bool IsWellFormed(string name) =>
        Ascii.IsValid(name) || Encoding.UTF8.GetString(Encoding.UTF8.GetBytes(name)) == name;

    void CheckRead(string name, int offset)
    {
        FrameworkException.ThrowIf(!Access.HasFlag(FileClusterAccess.Read), "File system is not readable.");
        FrameworkException.ThrowIfEmpty(name, "Name is invalid.");
        // An offset past the end is allowed here, because SeekSegment cuts it.
        FrameworkException.ThrowIf(offset < 0, "Index is invalid.");
    }

    void CheckWritable() =>
        FrameworkException.ThrowIf(!Access.HasFlag(FileClusterAccess.Write), "File system is not writable.");

    void CheckWrite(string name)
    {
        CheckWritable();
        CheckNewName(name, "Name");
    }

    /// <summary>Puts the stream at the segment and answers how much of it there is: 0 for an unknown name.</summary>
    int SeekSegment(string name, int offset, int length)
    {
        var file = GetFileInfo(name);
        // For a file of 100 bytes, offset 30 with length int.MaxValue gives start 30 and answers
        // 70; offset 150 gives start 100 and answers 0.
        var start = Math.Min(offset, file.Length);
        _stream.Position = file.Offset + start;
        return Math.Min(file.Length - start, length);
    }

    /// <summary>
    /// The copy function writes at the current stream position and answers how many bytes it wrote;
    /// any count other than the length makes the store fail.
    /// </summary>
    bool Store<TSource>(string name, long length, TSource source, Func<FileClusterStream, TSource, int, int> copy)
    {
        var replaces = _fileDatas.TryGetValue(name, out var oldIndex);
        // MaxFileLength is 524287 * 4096 = 2147479552, so the casts to int below lose nothing.
        // Replacing a file needs no new name slot and is allowed at the file limit.
        if (length > MaxFileLength || (!replaces && FileCount >= MaxFileCount)) return false;
        var index = AllocBlock((int)length);
        if (index < 0) return false;

        var copied = false;
        try
        {
            _stream.Position = _blockDatas[index].Offset;
            copied = copy(_stream, source, (int)length) == length;
        }
        finally
        {
            // Runs for a short copy and for an exception alike. The tables still point to the old
            // block, so a file being replaced keeps its content.
            if (!copied) FreeBlock(index);
        }

        if (copied)
        {
            // A replacement takes over the slot of the old entry, which must be read before
            // FreeBlock clears that entry.
            var slot = replaces ? _blockDatas[oldIndex].StringIndex : AllocString(name);
            WriteBlockData(index, _blockDatas[index] with { StringIndex = slot, Length = (int)length });
            _fileDatas[name] = index;
            if (replaces) FreeBlock(oldIndex);
        }
        // Needed after a failed copy too, since handing the block back has changed its entry.
        _stream.Flush();
        return copied;
    }
}
