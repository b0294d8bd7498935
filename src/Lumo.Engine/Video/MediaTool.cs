using System.ComponentModel;
using System.Diagnostics;

namespace Lumo.Engine;

/// <summary>One run of ffmpeg or ffprobe.</summary>
sealed class MediaTool : IDisposable
{
    /// <summary>
    /// At once, which is enough for a picture. The tables of a small file can claim gigabytes, and each track has some.
    /// </summary>
    public const string MostBytes = "33554432";

    const string VideoFormats = "mov,matroska,ogg,avi,gif", SilenceMicroseconds = "20000000";

    /// <summary>Of a film: four times those that we record. A decoder keeps many pictures.</summary>
    const string MostPixels = "4194304";

    /// <summary>Each gets a decoder, also those that nobody sees or hears.</summary>
    const string MostTracks = "8";

    /// <summary>The reason stands among the last. A film can be made so that they never end.</summary>
    const int KeptComplaints = 20;

    readonly Process _process;
    readonly Task<string> _complaints;
    readonly CancellationTokenRegistration _killing;

    /// <exception cref="MediaFailure">The program is not installed.</exception>
    public MediaTool(string program, string[] arguments, CancellationToken stop = default) :
        this(new ProcessStartInfo(program, ["-v", "error", .. arguments]), stop)
    {
    }

    MediaTool(ProcessStartInfo start, CancellationToken stop)
    {
        stop.ThrowIfCancellationRequested();
        start.RedirectStandardInput = start.RedirectStandardOutput = start.RedirectStandardError = true;
        start.CreateNoWindow = true;
        try
        {
            _process = Process.Start(start)!;
        }
        catch (Win32Exception)
        {
            throw new MediaFailure($"{start.FileName} is not installed.", notInstalled: true);
        }

        _complaints = LastLines(_process.StandardError);
        _killing = stop.Register(_process.Kill);
    }

    public Stream Input => _process.StandardInput.BaseStream;

    public Stream Output => _process.StandardOutput.BaseStream;

    /// <summary>
    /// Reads a video. The source may come from a stranger, so it is either a web address or a plain file, and never a
    /// playlist that could name further ones.
    /// </summary>
    /// <param name="output">Options of our own, divided by blanks.</param>
    /// <exception cref="MediaFailure">The program is not installed.</exception>
    public static MediaTool ForVideo(string program, string source, string output, CancellationToken stop)
    {
        var isWeb = Uri.TryCreate(source, UriKind.Absolute, out var uri) && uri.Scheme is "http" or "https";
        var path = source.StartsWith("file://", StringComparison.Ordinal) ? source["file://".Length..] : source;
        string[] input = isWeb
            ? ["-protocol_whitelist", "http,https,tcp,tls", "-rw_timeout", SilenceMicroseconds, "-i", uri!.AbsoluteUri]
            : ["-protocol_whitelist", "file", "-i", "file:" + path];
        var start = new ProcessStartInfo(program,
            [
                "-v", "error", "-threads", "2", "-max_alloc", MostBytes, "-max_pixels", MostPixels,
                "-max_streams", MostTracks, "-format_whitelist", VideoFormats, .. input, .. output.Split(' '),
            ]);
        if (isWeb && uri!.IsLoopback) start.Environment.Remove("http_proxy");
        return new MediaTool(start, stop);
    }

    /// <summary>Waits for the end.</summary>
    /// <exception cref="OperationCanceledException">It was stopped.</exception>
    /// <exception cref="IOException">
    /// With the reason that the tool gave, without the source's name. A <see cref="MediaFailure"/> unless the disk is full.
    /// </exception>
    public void ExpectSuccess()
    {
        const string DiskFull = "No space left on device";
        _process.WaitForExit();
        if (_process.ExitCode == 0) return;
        _killing.Token.ThrowIfCancellationRequested();
        var complaints = _complaints.Result.Trim();
        if (complaints.Contains(DiskFull)) throw new IOException(DiskFull);
        throw new MediaFailure(complaints == "" ? "It ended early." : complaints.Split('\n')[^1].Split(": ")[^1]);
    }

    public void Dispose()
    {
        _killing.Dispose();
        _process.Kill();
        _process.WaitForExit();
        Output.Dispose();
        _process.StandardError.Dispose();
        _process.Dispose();
    }

    static async Task<string> LastLines(StreamReader complaints)
    {
        var last = new Queue<string>();
        while (await complaints.ReadLineAsync().ConfigureAwait(false) is { } line)
        {
            if (last.Count == KeptComplaints) last.Dequeue();
            last.Enqueue(line);
        }

        return string.Join('\n', last);
    }
}
