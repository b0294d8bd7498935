using System.Diagnostics;

namespace Lumo.Engine;

/// <summary>
/// One run of ffmpeg or ffprobe that reads a video. The source may come from a stranger, so it is either a web address
/// or a plain file, and never a playlist that could name further ones.
/// </summary>
sealed class MediaTool : IDisposable
{
    const string Formats = "mov,matroska,ogg,avi,gif", SilenceMicroseconds = "20000000";

    readonly Process _process;
    readonly Task<string> _complaints;
    readonly CancellationTokenRegistration _killing;

    /// <param name="output">Options of our own, divided by blanks.</param>
    public MediaTool(string program, string source, string output, CancellationToken stop)
    {
        stop.ThrowIfCancellationRequested();
        var isWeb = Uri.TryCreate(source, UriKind.Absolute, out var uri) && uri.Scheme is "http" or "https";
        var path = source.StartsWith("file://", StringComparison.Ordinal) ? source["file://".Length..] : source;
        string[] input = isWeb
            ? ["-protocol_whitelist", "http,https,tcp,tls", "-rw_timeout", SilenceMicroseconds, "-i", uri!.AbsoluteUri]
            : ["-protocol_whitelist", "file", "-i", "file:" + path];
        string[] arguments =
            ["-v", "error", "-threads", "2", "-format_whitelist", Formats, .. input, .. output.Split(' ')];
        var start = new ProcessStartInfo(program, arguments)
        {
            RedirectStandardInput = true,
            RedirectStandardOutput = true,
            RedirectStandardError = true,
            CreateNoWindow = true
        };
        if (isWeb && uri!.IsLoopback) start.Environment.Remove("http_proxy");
        _process = Process.Start(start)!;
        _complaints = _process.StandardError.ReadToEndAsync(CancellationToken.None);
        _killing = stop.Register(_process.Kill);
    }

    public Stream Output => _process.StandardOutput.BaseStream;

    /// <summary>Waits for the end.</summary>
    /// <exception cref="IOException">With the reason that the tool gave, without the source's name.</exception>
    public void ExpectSuccess()
    {
        _process.WaitForExit();
        if (_process.ExitCode != 0) throw new IOException(_complaints.Result.Trim().Split('\n')[^1].Split(": ")[^1]);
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
}
