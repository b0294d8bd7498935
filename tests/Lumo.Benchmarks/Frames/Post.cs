/*
 * Holds the content of a post and the vertical layout that Feed and FeedByHand both read, and
 * makes sample posts with generated pictures.
 */
namespace Lumo.Benchmarks.Frames;

/// <summary>One entry of the timed feed, and the measures that both ways of drawing it share.</summary>
sealed record Post(string Name, string[] Lines, string Likes, Texture Portrait, Texture Picture)
{
    public const float Height = 1000, Margin = 32, PortraitSide = 96;
    /// <summary>
    /// The parts must not overlap: two lines of text end at 226, the picture at 870 and the bar at
    /// 956, within a height of 1000.
    /// </summary>
    public const float TextTop = 140, PictureTop = 250, PictureHeight = 620, BarTop = 900;

    public static readonly Color Ink = new(0.125f, 0.125f, 0.125f), Accent = new(1, 0.294f, 0.192f);
    public static readonly Color Soft = new(1, 0.93f, 0.914f);

    public static readonly string[] Icons =
    [
        "M12 20C5 15 3 12 3 9a4.6 4.6 0 0 1 9-1.4A4.6 4.6 0 0 1 21 9C21 12 19 15 12 20Z",
        "M12 4a8 8 0 1 1-4 14.9L4 20L5 16A8 8 0 0 1 12 4Z",
        "M13.4 4.8L20.6 11.4L13.4 18V14.2C9.2 14.1 6 15.6 3.4 19.2C3.9 13.2 7.4 9.1 13.4 8.6Z"
    ];

    public static Post[] Samples(int count)
    {
        // Posts share eight portraits and eight pictures in turn, so posts 0, 8 and 16 look alike
        // and 200 posts need just 16 textures.
        Texture[] portraits = [.. Enumerable.Range(0, 8).Select(i => Pattern(128, 128, i))];
        Texture[] pictures = [.. Enumerable.Range(0, 8).Select(i => Pattern(1016, 620, i))];
        return [.. Enumerable.Range(0, count).Select(i => new Post($"Mira Sommerfeld {i}",
            [$"Morning number {i} in the harbour town. Who joins me?", $"第{i}天：今天天气真好，一起坐缆车去看灯塔吧！"],
            $"{i * 7}", portraits[i % 8], pictures[i % 8]))];
    }

    static Texture Pattern(int width, int height, int seed)
    {
        var pixels = new byte[width * height * 4];
        for (var i = 0; i < width * height; i++)
        {
            // The divisors keep values within a byte: 1015 / 4 is 253 and 619 / 3 is 206. Seeds up
            // to 7 stay distinct, while 8 would wrap round to 0.
            ReadOnlySpan<byte> pixel = [(byte)(i % width / 4), (byte)(i / width / 3), (byte)(seed * 32), 255];
            pixel.CopyTo(pixels.AsSpan(i * 4));
        }

        return Texture.FromPixels(width, height, pixels);
    }
}
