namespace Lumo;

/// <summary>The container of ASTC pictures: a header of 16 bytes, then the blocks.</summary>
static class AstcFile
{
    const int HeaderLength = 16, BlockLength = 16;

    /// <summary>None unless it is a whole, flat picture of square blocks.</summary>
    public static Texture? Decode(byte[] file)
    {
        if (file.Length < HeaderLength || file is not [0x13, 0xAB, 0xA1, 0x5C, var block, _, 1, ..]) return null;
        if (block is not (4 or 5 or 6 or 8 or 10 or 12) || file[5] != block) return null;
        var (width, height) = (Number(7), Number(10));
        if (Math.Min(width, height) == 0 || Math.Max(width, height) > Texture.MaxSize) return null;
        if (file.Length - HeaderLength < Blocks(width) * Blocks(height) * BlockLength) return null;
        return Texture.FromBlocks(width, height, block, file[HeaderLength..]);

        int Number(int at) => file[at] | file[at + 1] << 8 | file[at + 2] << 16;

        long Blocks(int pixels) => (pixels + block - 1) / block;
    }
}
