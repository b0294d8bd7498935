/*
 * Runs ffprobe and ffmpeg on a film and reduces their output to numbers that a test can compare.
 * The constructor does all the work: ffprobe describes the streams, one ffmpeg run gives a grey
 * byte per picture, and another gives the sound as floats. Beginnings then turns both series into
 * start times. Both programs must be found by their bare names.
 */
using System.Diagnostics;
using System.Globalization;
using System.Runtime.InteropServices;
using System.Text.Json.Nodes;

namespace Lumo.Testing;

/// <summary>What a player finds in a film: its streams, and when flashes and beeps begin, in seconds.</summary>
public sealed class FilmReport
{
    /// <summary>
    /// 4,800 samples, a tenth of a second. A tone passes through zero in every cycle, so shorter
    /// gaps must not split one beep into many.
    /// </summary>
    const int Rate = 48000, QuietSamples = Rate / 10;
    const byte Bright = 240;
    const float Loud = 0.2f;

    /// <summary>Fails when the file cannot be played.</summary>
    public FilmReport(string path)
    {
        var streams = JsonNode.Parse(Run("ffprobe", "-of", "json", "-show_streams", path))!["streams"]!.AsArray();
        Codecs = [.. streams.Select(stream => (string)stream!["codec_name"]!)];
        // The picture stream has to come first, since size, rate and duration are read from it.
        var video = streams[0]!;
        (Width, Height) = ((int)video["width"]!, (int)video["height"]!);
        // ffprobe writes the rate as a fraction: "60/1" becomes 60.
        Fps = int.Parse(((string)video["avg_frame_rate"]!).Replace("/1", ""), CultureInfo.InvariantCulture);
        Seconds = double.Parse((string)video["duration"]!, CultureInfo.InvariantCulture);

        // Each picture shrinks to a single grey pixel, so byte i is the brightness of picture i.
        var means = Run("ffmpeg", "-i", path, "-vf", "scale=1:1", "-pix_fmt", "gray", "-f", "rawvideo", "-");
        Brightness = [.. means];
        Flashes = Beginnings(means, static mean => mean > Bright, Fps, 1);
        // With a single stream, Sound and Beeps stay empty.
        if (streams.Count == 1) return;
        Sound = MemoryMarshal.Cast<byte, float>(
            Run("ffmpeg", "-i", path, "-ac", "1", "-ar", $"{Rate}", "-f", "f32le", "-")).ToArray();
        Beeps = Beginnings(Sound, static sample => Math.Abs(sample) > Loud, Rate, QuietSamples);
    }

    public string[] Codecs { get; }

    public int Width { get; }

    public int Height { get; }

    public int Fps { get; }

    public double Seconds { get; }

    /// <summary>Of each picture, 0 to 255.</summary>
    public byte[] Brightness { get; }

    /// <summary>48,000 samples a second.</summary>
    public float[] Sound { get; } = [];

    public double[] Flashes { get; }

    public double[] Beeps { get; } = [];

    static byte[] Run(string program, params string[] arguments)
    {
        using var process = Process.Start(
            new ProcessStartInfo(program, ["-v", "error", .. arguments]) { RedirectStandardOutput = true })!;
        using var output = new MemoryStream();
        // Reads to the end before waiting: a program that fills the pipe would otherwise block and
        // never exit.
        process.StandardOutput.BaseStream.CopyTo(output);
        process.WaitForExit();
        if (process.ExitCode != 0) throw new InvalidDataException($"{program} cannot read the film.");
        return output.ToArray();
    }

    /// <summary>Where something begins that was not there for so many values.</summary>
    static double[] Beginnings<T>(T[] values, Predicate<T> isThere, double perSecond, int pause)
    {
        // Starting at the full pause lets something that is there at index 0 count. With a pause
        // of 2 and presence at 0, 1 and 3, only 0 is a beginning, as one absent value precedes 3.
        var (beginnings, absent) = (new List<double>(), pause);
        for (var i = 0; i < values.Length; i++)
        {
            var there = isThere(values[i]);
            if (there && absent >= pause) beginnings.Add(i / perSecond);
            absent = there ? 0 : absent + 1;
        }

        return [.. beginnings];
    }
}
