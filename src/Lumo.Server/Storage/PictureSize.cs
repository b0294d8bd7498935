using SkiaSharp;

namespace Lumo.Server.Storage;

/// <summary>
/// A small file can hold a picture that takes gigabytes once it is drawn, here and with everybody who sees it.
/// </summary>
internal static class PictureSize
{
    /// <summary>Those of a screen of 7680 by 4320.</summary>
    public const int MostPixels = 1 << 25;

    /// <summary>By the head of the file; true also for one that nobody can draw.</summary>
    public static bool IsSound(string file)
    {
        using var codec = SKCodec.Create(file);
        return codec == null || (long)codec.Info.Width * codec.Info.Height <= MostPixels;
    }
}
