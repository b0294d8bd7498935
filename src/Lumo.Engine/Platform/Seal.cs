using System.IO.Hashing;
using System.Text;

namespace Lumo.Engine;

/// <summary>
/// A checksum at the end of a file, which shows what a disk or a loss of power has done to it. It is a line of text, so
/// that sealed texts can still be read, and pictures and sounds still opened.
/// </summary>
public static class Seal
{
    const int DigestLength = 32;

    static ReadOnlySpan<byte> Mark => "\n//seal "u8;

    public static byte[] Add(ReadOnlySpan<byte> content) =>
        [.. content, .. Mark, .. Encoding.ASCII.GetBytes(Convert.ToHexStringLower(XxHash128.Hash(content)))];

    /// <summary>False for a damaged file; none for one that was never sealed, or whose seal is damaged.</summary>
    public static bool? Check(ReadOnlySpan<byte> file, out ReadOnlySpan<byte> content)
    {
        content = file;
        var end = file.Length - Mark.Length - DigestLength;
        if (end < 0 || !file[end..].StartsWith(Mark)) return null;
        content = file[..end];
        return file.SequenceEqual(Add(content));
    }
}
