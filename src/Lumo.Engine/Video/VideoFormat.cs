using System.Globalization;
using System.Text.Json.Nodes;

namespace Lumo.Engine;

/// <summary>The shape in which a video is decoded: upright, no larger than a window shows, at a steady rate.</summary>
sealed record VideoFormat(int Width, int Height, int Fps, double Seconds, bool HasSound)
{
    const double LongestSide = 1280;

    /// <summary>From the report of ffprobe; none without a picture stream.</summary>
    public static VideoFormat? Read(string report)
    {
        var root = JsonNode.Parse(report);
        var streams = root?["streams"]?.AsArray() ?? [];
        var video = streams.FirstOrDefault(stream => (string?)stream!["codec_type"] == "video");
        var (width, height) = (Number(video?["width"]), Number(video?["height"]));
        if (width < 1 || height < 1) return null;

        var turned = video!["side_data_list"]?.AsArray().Any(data => Math.Abs(Number(data!["rotation"])) % 180 == 90);
        if (turned == true) (width, height) = (height, width);
        var scale = Math.Min(1, LongestSide / Math.Max(width, height));

        // All three rates divide the sound's, so each picture has a whole number of samples.
        var rate = (string?)video["r_frame_rate"];
        var fps = rate switch { "24/1" or "24000/1001" => 24, "25/1" or "50/1" => 25, _ => 30 };
        return new VideoFormat((int)Math.Max(1, width * scale), (int)Math.Max(1, height * scale), fps,
            Number(root!["format"]?["duration"]), streams.Any(stream => (string?)stream!["codec_type"] == "audio"));
    }

    static double Number(JsonNode? node) =>
        double.TryParse(node?.ToString(), CultureInfo.InvariantCulture, out var number) ? number : 0;
}
