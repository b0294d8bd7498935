using System.Buffers.Binary;
using SkiaSharp;

namespace Lumo.Server.Storage;

/// <summary>
/// A small file can hold a picture that takes gigabytes once it is drawn, here and with everybody who sees it.
/// </summary>
internal static class PictureSize
{
    /// <summary>Those of a screen of 7680 by 4320.</summary>
    public const int MostPixels = 1 << 25;

    /// <summary>
    /// Everybody who scrolls past it keeps a copy on the disk. A photo of ours hardly ever has one, and 7 MB unpacked.
    /// </summary>
    const long MostBytes = 8 << 20;

    /// <summary>
    /// Texts in a PNG, which are unpacked when it is opened: a thousandth of the 8 MB that each can take comes in the file.
    /// </summary>
    const int MostTexts = 4;

    /// <summary>Each takes a JPEG over all its pixels once more. Programs write about ten.</summary>
    const int MostScans = 30;

    const byte Marker = 0xFF, StartOfScan = 0xDA, EndOfPicture = 0xD9;
    const int PngSignature = 8, ChunkName = 4, ChunkEnd = 4;

    /// <summary>True also for one that nobody can draw.</summary>
    public static bool IsSound(string file)
    {
        if (new FileInfo(file).Length > MostBytes) return false;
        if (CountTexts(file) > MostTexts || CountScans(file) > MostScans) return false;
        using var codec = SKCodec.Create(file);
        return codec == null || (long)codec.Info.Width * codec.Info.Height <= MostPixels;
    }

    static int CountTexts(string path)
    {
        using var file = File.OpenRead(path);
        if (FileReplies.MediaType(file) != "image/png") return 0;

        var count = 0;
        Span<byte> head = stackalloc byte[sizeof(int) + ChunkName];
        for (file.Position = PngSignature; file.ReadAtLeast(head, head.Length, throwOnEndOfStream: false) == head.Length;)
        {
            if (head[sizeof(int)..] is [(byte)'z' or (byte)'i', (byte)'T', (byte)'X', (byte)'t']) count++;
            file.Position += BinaryPrimitives.ReadUInt32BigEndian(head) + ChunkEnd;
        }

        return count;
    }

    static int CountScans(string path)
    {
        var file = File.ReadAllBytes(path);
        if (file is not [Marker, 0xD8, ..]) return 0;

        var count = 0;
        for (var at = 2; at + 4 <= file.Length && file[at + 1] != EndOfPicture;)
        {
            if (file[at + 1] == StartOfScan) count++;
            at += 2 + BinaryPrimitives.ReadUInt16BigEndian(file.AsSpan(at + 2));
            while (at + 1 < file.Length && !(file[at] == Marker && BeginsPart(file[at + 1]))) at++;
        }

        return count;
    }

    /// <summary>The others stand among the pixels.</summary>
    static bool BeginsPart(byte marker) => marker is not (0 or 1 or Marker or (>= 0xD0 and <= 0xD7));
}
