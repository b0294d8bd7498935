/*
 * Plays real films made with ffmpeg, so that program has to be on the path. Each test opens a file
 * on one player, runs frames until a state or signal arrives, and compares the signals gathered
 * since the start. Damaged, oversized or misleading files must end in a single Error. The last
 * test goes through the test server and the display in a real panel.
 */
using System.Buffers.Binary;
using System.Diagnostics;
using System.Text;

namespace Lumo.Client.Tests;

public class VideoTests : ClientTest
{
    /// <summary>One second with a tone: red above blue, then green.</summary>
    static readonly Lazy<byte[]> Film = new(() =>
    {
        // Colours mark place and time: the top row is red only in an upright picture and only
        // during the first half second.
        const string Pictures =
            "color=red:64x48:r=30:d=1,drawbox=y=24:c=blue:t=fill,drawbox=c=lime:t=fill:enable=gte(t\\,0.5)";
        using var ffmpeg = Process.Start(new ProcessStartInfo("ffmpeg",
            $"-v error -f lavfi -i {Pictures} -f lavfi -i sine=d=1 -c:v mpeg4 -f matroska -")
        { RedirectStandardOutput = true })!;
        using var bytes = new MemoryStream();
        // Reading to the end of the stream also waits until ffmpeg has written everything.
        ffmpeg.StandardOutput.BaseStream.CopyTo(bytes);
        return bytes.ToArray();
    });

    readonly VideoPlayer _player = new SceneObject("player").Add<VideoPlayer>();
    readonly List<VideoSignal> _signals = [];

    /// <summary>
    /// Field initialisers run before this body, so the player and the list both exist here.
    /// </summary>
    public VideoTests() => _player.Signal += (signal, _) => _signals.Add(signal);

    /// <summary>
    /// Rows are stored from the bottom up, four bytes a pixel, so the last 64 * 4 bytes are the top
    /// row. A red byte above 200 rules out both blue and green.
    /// </summary>
    string TopColor => _player.Picture!.Pixels![^(64 * 4)..] is [> 200, ..] ? "red" : "other";

    [Fact]
    public void A_file_plays_upright_pauses_ends_and_loops()
    {
        // The dash, space, # and % have a meaning in command lines or addresses, and must be taken
        // here as plain parts of a name.
        var path = Folder["-a b#%.mkv"];
        File.WriteAllBytes(path, Film.Value);
        _player.Open(path, play: false);
        Until(() => _player.Paused);
        // Time passes while paused, and neither the picture nor the position may move.
        Advance(2);
        Assert.Equal(("red", 0), (TopColor, _player.Position));

        var start = Clock.Real;
        _player.Play();
        Until(() => !_player.Playing);
        // A film of one second must take about that long in real time, and not run as fast as
        // frames can be decoded.
        Assert.True(Clock.Real - start > 0.95);
        Assert.Equal("other", TopColor);
        Assert.Equal(1000, _player.Position, tolerance: 100);

        _player.Loop = true;
        _player.Play();
        Until(() => _player.Position > 500);
        Until(() => _player.Position < 500);
        // Going round again adds no signal: Finished stands there once, from the run without Loop.
        Assert.Equal([VideoSignal.Ready, VideoSignal.FirstFrame, VideoSignal.Finished], _signals);
        _player.Object.Active = false;
        Assert.True(_player.Paused);
    }

    [Fact]
    public void A_film_of_one_picture_is_not_begun_again_and_again()
    {
        using (var ffmpeg = Process.Start("ffmpeg",
            ["-v", "error", "-f", "lavfi", "-i", "color=red:64x48:r=30", "-frames:v", "1", Folder["still.mkv"]]))
        {
            ffmpeg.WaitForExit();
        }

        _player.Loop = true;
        _player.Open(Folder["still.mkv"], play: true);
        // Finished arrives although Loop is set, since a single picture would otherwise restart
        // without end.
        Until(() => _signals.Contains(VideoSignal.Finished));
        Assert.Equal("red", TopColor);
    }

    [Theory]
    [InlineData("no film")]
    [InlineData("ffconcat version 1.0\nfile film.mkv")]
    public void What_is_no_plain_video_fails_and_what_was_replaced_stays_silent(string content)
    {
        File.WriteAllBytes(Folder["film.mkv"], Film.Value);
        _player.Open(Folder["film.mkv"], play: true);
        // Replaces the first film before a frame has run, so a late Ready from that one would show
        // up in the list. The second case is a script that names another film, and it must fail
        // like plain text does.
        _player.Open(Folder.Write("other.mp4", content), play: true);
        Until(() => _signals.Count > 0);
        Assert.Equal([VideoSignal.Error], _signals);
        Assert.Equal("", _player.Path);
    }

    [Fact]
    public void A_film_of_many_tracks_fails_since_each_takes_memory()
    {
        File.WriteAllBytes(Folder["film.mkv"], Film.Value);
        // Maps the same video track nine times, which gives a small file with nine tracks.
        var tracks = Enumerable.Repeat<string[]>(["-map", "0:v"], 9).SelectMany(track => track);
        using (var ffmpeg = Process.Start("ffmpeg",
            ["-v", "error", "-i", Folder["film.mkv"], .. tracks, "-c", "copy", Folder["many.mkv"]]))
        {
            ffmpeg.WaitForExit();
        }

        _player.Open(Folder["many.mkv"], play: true);
        Until(() => _signals.Count > 0);
        Assert.Equal([VideoSignal.Error], _signals);
    }

    [Fact]
    public void A_film_that_claims_millions_of_pictures_fails_since_its_tables_take_memory()
    {
        const int Claimed = 3_000_000;
        using (var ffmpeg = Process.Start("ffmpeg",
            ["-v", "error", "-f", "lavfi", "-i", "color=red:64x48:r=30:d=1", "-c:v", "mjpeg", Folder["claims.mov"]]))
        {
            ffmpeg.WaitForExit();
        }

        var film = File.ReadAllBytes(Folder["claims.mov"]);
        // The offsets count from the table's name to its number of samples: past version and entry
        // count in stts, past version and sample size in stsz, and past the first chunk number as
        // well in stsc. All three must claim the same number.
        foreach (var (table, count) in new[] { ("stts", 12), ("stsz", 12), ("stsc", 16) })
        {
            // The last match is taken because the tables follow the picture data in this file.
            var at = film.AsSpan().LastIndexOf(Encoding.ASCII.GetBytes(table));
            BinaryPrimitives.WriteInt32BigEndian(film.AsSpan(at + count), Claimed);
        }

        File.WriteAllBytes(Folder["claims.mov"], film);
        _player.Open(Folder["claims.mov"], play: true);
        Until(() => _signals.Count > 0);
        Assert.Equal([VideoSignal.Error], _signals);
    }

    [Fact]
    public void A_display_comes_on_with_the_first_frame_of_an_address()
    {
        Server.Switches.Map("GET", "/film.mkv", http => http.Response.Body.WriteAsync(Film.Value).AsTask());
        var display = Show("UIPanels/GachaPanel").InChildren<WebVideoDisplay>(inactive: true)!;
        var view = display.Get<VideoView>()!;
        display.PlayVideo("https://www.lumo.test/film.mkv");
        // The view stays hidden while loading, so no empty picture is shown.
        Assert.Equal((true, false), (display.IsLoading, view.Running));
        Until(() => view.Running && view.Player!.Position > 100);
        Assert.Equal((false, 64), (display.IsLoading, view.Texture!.Width));
        Picture("video");

        // No route is mapped for this name, so the server answers 404.
        display.PlayVideo("https://www.lumo.test/gone.mp4");
        Until(() => !display.IsLoading);
        ExpectLogged("Load Video Error!!! Error Type:Server returned 404");
        Assert.False(view.Enabled);
    }
}
