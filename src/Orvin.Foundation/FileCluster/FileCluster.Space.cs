/*
 * Allocates and frees what a stored file needs: a block entry with its space in the stream, and a
 * slot for its name. AllocBlock searches the free space first and lets Grow lengthen the stream
 * when nothing fits; FreeBlock merges bordering space and files the result by size. An index that
 * is handed out leaves _freeBlockIndexes, so a caller that fails afterwards must give it back, as
 * Grow and Store do.
 */
namespace Orvin.Foundation.FileCluster;

// Hands out and takes back blocks and name slots. A block index of -1 means that there is no room.
public sealed partial class FileCluster
{
    /// <summary>
    /// The oldest of the smallest free blocks that fit, cut to size; new clusters when there is none.
    /// </summary>
    int AllocBlock(int length)
    {
        // A file without content needs an entry but no space.
        if (length == 0) return GetEmptyBlockIndex();

        var size = GetUpBoundClusterOffset(length);
        var best = int.MaxValue;
        foreach (var (freeSize, _) in _freeBlockIndexes)
        {
            if (freeSize >= size) best = Math.Min(best, freeSize);
        }
        if (best == int.MaxValue) return Grow(size);
        // The rest of a split block needs a second entry, so a larger block is refused once the
        // table is at its maximum. Past this check, GetEmptyBlockIndex below cannot return -1.
        if (best > size && _blockDatas.Count >= _headerData.MaxBlockCount) return -1;

        var index = TakeFreeBlock(best);
        if (best == size) return index;

        // With a size of 8192 and free blocks of 4096, 12288 and 16384, the 12288 block is taken:
        // its entry keeps the first 8192 bytes and another entry gets the 4096 behind them.
        var offset = _blockDatas[index].Offset;
        WriteBlockData(index, BlockData.Free(offset, size));
        AddFreeBlock(GetEmptyBlockIndex(), BlockData.Free(offset + size, best - size));
        return index;
    }

    int Grow(long size)
    {
        // The entry is secured before the stream grows, so a full table leaves the length
        // unchanged.
        var index = GetEmptyBlockIndex();
        if (index < 0) return -1;

        var offset = GetUpBoundClusterOffset(_stream.Length);
        try
        {
            _stream.SetLength(offset + size);
        }
        catch (Exception e) when (IsFileFailure(e))
        {
            // The entry has no space yet, so it goes back under size 0.
            _freeBlockIndexes.Add(0, index);
            return -1;
        }
        WriteBlockData(index, BlockData.Free(offset, size));
        return index;
    }

    int GetEmptyBlockIndex()
    {
        if (_freeBlockIndexes.Contains(0)) return TakeFreeBlock(0);
        if (_blockDatas.Count >= _headerData.MaxBlockCount) return -1;

        // The entry goes first: zeros that the header counted would read as a file in name slot 0.
        var index = _blockDatas.Count;
        _blockDatas.Add(BlockData.Empty);
        WriteBlockData(index, BlockData.Empty);
        _headerData.BlockCount = _blockDatas.Count;
        WriteHeaderData();
        return index;
    }

    int TakeFreeBlock(int size)
    {
        var index = _freeBlockIndexes[size].First!.Value;
        _freeBlockIndexes.Remove(size, index);
        return index;
    }

    void AddFreeBlock(int index, BlockData block)
    {
        _freeBlockIndexes.Add(block.Length, index);
        WriteBlockData(index, block);
    }

    /// <summary>Joins the block with free space right before and behind it.</summary>
    void FreeBlock(int index)
    {
        // Size counts here, not Length, because a file may fill only part of its block.
        var freed = BlockData.Free(_blockDatas[index].Offset, _blockDatas[index].Size);
        if (freed.Length > 0)
        {
            var (before, after) = FindFreeNeighbours(freed);
            freed = Absorb(Absorb(freed, before), after);
        }
        AddFreeBlock(index, freed);
    }

    (int Before, int After) FindFreeNeighbours(BlockData block)
    {
        int before = -1, after = -1;
        foreach (var (size, indexes) in _freeBlockIndexes)
        {
            // Entries of size 0 own no bytes and border on nothing.
            if (size == 0) continue;
            foreach (var index in indexes)
            {
                if (_blockDatas[index].End == block.Offset) before = index;
                else if (_blockDatas[index].Offset == block.End) after = index;
            }
        }
        return (before, after);
    }

    BlockData Absorb(BlockData block, int neighbourIndex)
    {
        if (neighbourIndex < 0) return block;
        var neighbour = _blockDatas[neighbourIndex];
        if (block.Size + neighbour.Size > MaxFileLength) return block;

        _freeBlockIndexes.Remove(neighbour.Length, neighbourIndex);
        // The neighbour's space passes to the joined block, while its emptied entry stays in the
        // table for reuse.
        AddFreeBlock(neighbourIndex, BlockData.Empty);
        return BlockData.Free(Math.Min(block.Offset, neighbour.Offset), block.Size + neighbour.Size);
    }

    int AllocString(string name)
    {
        if (!_freeStringDatas.TryDequeue(out var free))
        {
            // Without a freed slot the search climbs from 0: with 0, 1 and 3 in use it gives 2.
            free = (0, new StringData { Bytes = RandomBytes(MaxNameLength) });
            while (_stringDatas.ContainsKey(free.Slot)) free.Slot++;
        }
        FrameworkException.ThrowIf(free.Slot >= MaxFileCount, "Alloc string internal error.");
        StoreName(free.Slot, free.Data, name);
        return free.Slot;
    }

    void StoreName(int slot, StringData data, string name)
    {
        data.SetString(name, _headerData.EncryptBytes);
        _stringDatas[slot] = data;
        WriteStringData(slot, data);
    }

    void FreeString(int slot)
    {
        _stringDatas.Remove(slot, out var data);
        data.Length = 0;
        _freeStringDatas.Enqueue((slot, data));
        WriteStringData(slot, data);
    }
}
