using System.ComponentModel;
using System.Diagnostics;

namespace Lumo.Server.Storage;

/// <summary>
/// Runs the program ffmpeg on uploaded files. They come from strangers: only plain films are read, never a playlist
/// that could name further files.
/// </summary>
internal static class Ffmpeg
{
    static readonly string[] Input =
    [
        "-v", "quiet", "-y", "-threads", "2", "-max_pixels", $"{PictureSize.MostPixels}",
        "-protocol_whitelist", "file", "-format_whitelist", "mov", "-i",
    ];

    /// <summary>However many films come at once, the machine stays free for other things.</summary>
    static readonly SemaphoreSlim Turns = new(3);

    /// <summary>None when the program is not installed; false when it cannot read the film.</summary>
    public static async Task<bool?> RunAsync(string film, string[] output, CancellationToken stop)
    {
        await Turns.WaitAsync(stop);
        try
        {
            using var process = Start([.. Input, "file:" + film, .. output]);
            return process == null ? null : await WaitFor(process, stop);
        }
        finally
        {
            Turns.Release();
        }
    }

    /// <inheritdoc cref="RunAsync"/>
    public static async Task<bool?> FirstPictureAsync(string film, string target, CancellationToken stop)
    {
        string[] output = ["-frames:v", "1", "-q:v", "3", "-f", "image2", target];
        var worked = await RunAsync(film, output, stop);
        return worked == true ? File.Exists(target) : worked;
    }

    static async Task<bool> WaitFor(Process process, CancellationToken stop)
    {
        try
        {
            await process.WaitForExitAsync(stop);
            return process.ExitCode == 0;
        }
        finally
        {
            if (!process.HasExited) process.Kill();
        }
    }

    static Process? Start(string[] arguments)
    {
        try
        {
            return Process.Start(new ProcessStartInfo("ffmpeg", arguments)
            {
                RedirectStandardInput = true,
                CreateNoWindow = true,
            });
        }
        catch (Win32Exception)
        {
            return null;
        }
    }
}
