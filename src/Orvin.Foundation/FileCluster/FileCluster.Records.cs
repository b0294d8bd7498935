/*
 * Reads and writes the fixed-size records at the front of a container. ReadTables loads them in
 * the order they depend on each other: the header gives the offsets and the key, the blocks are
 * checked against the file and one another, and then the names are decoded and the free blocks
 * filed by length. Changes go out one record at a time through WriteRecord. The records share
 * _recordBuffer and the stream's position, so two of these calls must not overlap.
 */
using System.Runtime.InteropServices;

namespace Orvin.Foundation.FileCluster;

// The file: header, block table, name table, padding to a whole cluster, data. Numbers are little-endian.
public sealed partial class FileCluster
{
    /// <summary>
    /// These must match the marshalled structs: 3 + 1 + 4 + 3 * 4 = 20, 3 * 4 = 12 and 1 + 255 =
    /// 256.
    /// </summary>
    const int HeaderSize = 20;
    const int BlockSize = 12;
    const int StringSize = 256;
    const int MaxNameLength = 255;

    [StructLayout(LayoutKind.Sequential)]
    struct HeaderData
    {
        const byte FileClusterVersion = 0;
        const int EncryptBytesLength = 4;

        [MarshalAs(UnmanagedType.ByValArray, SizeConst = 3)] public byte[] Magic;
        public byte Version;
        [MarshalAs(UnmanagedType.ByValArray, SizeConst = EncryptBytesLength)] public byte[] EncryptBytes;
        public int MaxFileCount;
        public int MaxBlockCount;
        public int BlockCount;

        public HeaderData(int maxFileCount, int maxBlockCount)
        {
            Magic = [.. "ORF"u8];
            Version = FileClusterVersion;
            // Drawn anew for a container and kept in its header, since reading the names takes the
            // same bytes.
            EncryptBytes = RandomBytes(EncryptBytesLength);
            MaxFileCount = maxFileCount;
            MaxBlockCount = maxBlockCount;
        }

        /// <summary>
        /// For 10 blocks this is 20 + 12 * 10 = 140; with 4 files the names end at 140 + 256 * 4 =
        /// 1164, which FileDataOffset rounds up to a whole cluster. The casts keep large counts
        /// from overflowing an int.
        /// </summary>
        public readonly long StringDataOffset => HeaderSize + (long)BlockSize * MaxBlockCount;

        public readonly long FileDataOffset =>
            GetUpBoundClusterOffset(StringDataOffset + (long)StringSize * MaxFileCount);

        public readonly bool IsValid =>
            Magic.AsSpan().SequenceEqual("ORF"u8) && Version == FileClusterVersion
            && MaxFileCount >= 1 && MaxFileCount <= MaxBlockCount && BlockCount >= 0 && BlockCount <= MaxBlockCount;
    }

    /// <summary>With a name slot a file, without one free space; free space of length 0 is an entry to spare.</summary>
    [StructLayout(LayoutKind.Sequential)]
    readonly record struct BlockData(int StringIndex, int ClusterIndex, int Length)
    {
        public static BlockData Empty => Free(0, 0);

        public bool Using => StringIndex >= 0;

        public long Offset => (long)ClusterIndex * ClusterSize;

        /// <summary>The length in whole clusters.</summary>
        public long Size => GetUpBoundClusterOffset(Length);

        public long End => Offset + Size;

        /// <summary>
        /// Offset and size must be whole clusters: the division would drop a remainder.
        /// </summary>
        public static BlockData Free(long offset, long size) => new(-1, (int)(offset / ClusterSize), (int)size);
    }

    /// <summary>A scrambled name followed by filler; length 0 is a slot without a name.</summary>
    [StructLayout(LayoutKind.Sequential)]
    struct StringData
    {
        public byte Length;
        [MarshalAs(UnmanagedType.ByValArray, SizeConst = MaxNameLength)] public byte[] Bytes;

        public readonly string GetString(byte[] key) =>
            Utility.Converter.GetString(Utility.Encryption.GetXorBytes(Bytes[..Length], key));

        public void SetString(string name, byte[] key)
        {
            // Bytes must be there already, as the name is written into it; what lies beyond Length
            // stays as filler.
            Length = (byte)Utility.Converter.GetBytes(name, Bytes);
            Utility.Encryption.GetSelfXorBytes(Bytes, 0, Length, key);
        }
    }

    /// <summary>
    /// Rounds up: 0 stays 0, 1 becomes ClusterSize, and a multiple stays as it is.
    /// </summary>
    static long GetUpBoundClusterOffset(long offset) => (offset + ClusterSize - 1) / ClusterSize * ClusterSize;

    static byte[] RandomBytes(int count)
    {
        var bytes = new byte[count];
        Utility.Random.GetRandomBytes(bytes);
        return bytes;
    }

    T ReadRecord<T>(long offset, int size) where T : struct
    {
        _stream.Position = offset;
        // A short read is refused, as the shared buffer may still hold bytes of an earlier record.
        RequireValid(_stream.Read(_recordBuffer, 0, size) == size);
        return Utility.Marshal.BytesToStructure<T>(size, _recordBuffer);
    }

    void WriteRecord<T>(long offset, int size, T record) where T : struct
    {
        Utility.Marshal.StructureToBytes(record, size, _recordBuffer);
        _stream.Position = offset;
        _stream.Write(_recordBuffer, 0, size);
    }

    void WriteHeaderData() => WriteRecord(0, HeaderSize, _headerData);

    void WriteBlockData(int index, BlockData block)
    {
        // The index must exist in the list already; memory and file change together.
        _blockDatas[index] = block;
        WriteRecord(HeaderSize + (long)BlockSize * index, BlockSize, block);
    }

    void WriteStringData(int slot, StringData data) => WriteRecord(StringOffset(slot), StringSize, data);

    long StringOffset(int slot) => _headerData.StringDataOffset + (long)StringSize * slot;

    /// <summary>
    /// Trusts nothing: no count, slot or block of the file may lead outside it or into another one's place.
    /// </summary>
    void ReadTables()
    {
        // Taken before anything is read, as the Length of AndroidFileClusterStream shrinks with
        // reading.
        var fileLength = _stream.Length;
        _headerData = ReadRecord<HeaderData>(0, HeaderSize);
        // Once this holds, both tables lie inside the file, so the loops below read within it.
        RequireValid(_headerData.IsValid && _headerData.FileDataOffset <= Math.Min(fileLength, int.MaxValue));

        for (var i = 0; i < _headerData.BlockCount; i++)
        {
            var block = ReadRecord<BlockData>(HeaderSize + (long)BlockSize * i, BlockSize);
            RequireValid(block is { ClusterIndex: >= 0, Length: >= 0 and <= MaxFileLength });
            RequireValid(block.StringIndex < MaxFileCount);
            // Free space is made of whole clusters, while a file may end inside one.
            RequireValid(block.Using || block.Length == block.Size);
            _blockDatas.Add(block);
        }

        var taken = _headerData.FileDataOffset;
        // In order of offset, a block may not start before the previous one's end: after one
        // covering clusters 5 and 6, a block at 6 is refused. Blocks of length 0 take no room and
        // are left out.
        foreach (var block in _blockDatas.Where(block => block.Length > 0).OrderBy(block => block.Offset))
        {
            RequireValid(block.Offset >= taken && block.End <= fileLength);
            taken = block.End;
        }

        foreach (var (index, block) in _blockDatas.Index())
        {
            if (block.Using) ReadName(index, block.StringIndex);
            else _freeBlockIndexes.Add(block.Length, index);
        }
    }

    void ReadName(int blockIndex, int slot)
    {
        var data = ReadRecord<StringData>(StringOffset(slot), StringSize);
        // Fails when two blocks claim one slot; the next line fails when two slots hold the same
        // name.
        RequireValid(data.Length > 0 && _stringDatas.TryAdd(slot, data));
        RequireValid(_fileDatas.TryAdd(data.GetString(_headerData.EncryptBytes), blockIndex));
    }

    void RequireValid(bool condition)
    {
        if (!condition) throw new FrameworkException($"File system '{FullPath}' is invalid.");
    }
}
