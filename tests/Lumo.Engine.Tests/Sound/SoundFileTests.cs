using System.Diagnostics;

namespace Lumo.Engine.Tests.Sound;

public class SoundFileTests : SoundTest
{
    [Theory]
    [InlineData("wav", "plain.wav")]
    [InlineData("ogg", "called something else.mp3")]
    [InlineData("mp3", "100% of #1 & more 音楽.ogg")]
    public void Files_are_told_by_their_content_whatever_they_are_called(string format, string name)
    {
        var path = Path.Combine(Folder["music"], name);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        MakeTone(path, format);
        foreach (var address in (string[])[path, $"file://{path}"])
        {
            var clip = Finish(SoundClip.FromFile(address))!;
            Assert.Equal((Rate, 1, LoadState.Loaded), (clip.Rate, clip.Channels, clip.State));
            Assert.InRange(clip.Length, 1.9f, 2.1f);
            var source = Source(clip);
            source.Play();
            Assert.Equal(0.125f, Spectrum.LevelOf(Hear(1), 440), 0.01f);
            source.Stop();
        }
    }

    [Fact]
    public void Anything_else_gives_no_clip()
    {
        var path = Path.Combine(Folder["music"], "list.mp3");
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, "#EXTM3U\nfile:///etc/passwd\n");
        Assert.Null(Finish(SoundClip.FromFile(path)));
        Assert.Null(Finish(SoundClip.FromFile(path + ".gone")));
    }

    /// <summary>Two seconds at an eighth of the full loudness.</summary>
    static void MakeTone(string path, string format)
    {
        string[] tone = ["-f", "lavfi", "-i", "sine=440:d=2", "-ar", "44100"];
        using var process = Process.Start("ffmpeg", ["-v", "error", .. tone, "-f", format, $"file:{path}"]);
        process.WaitForExit();
        Assert.Equal(0, process.ExitCode);
    }
}
