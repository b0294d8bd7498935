/*
 * Drives a MovieWriter with camera pictures and listener sound, then reads finished films back
 * through FilmReport to compare lengths, flashes and beeps. The constructor starts a shared take
 * on _writer, fed by _pictures and _sound and timed by _clock, so it is already running when a
 * test body begins. Film advances the engine loop, and Flash marks a moment that is both seen and
 * heard. End closes the shared take and has to come after the last filming meant for it. Several
 * tests open a second writer on the same camera to make it fail, cut it off or recover it.
 */
using Lumo.Engine.Tests.Render;

namespace Lumo.Engine.Tests.Video;

/// <summary>Films a camera that sees blue, or white while something flashes.</summary>
public class MovieTests : StageTest
{
    const int Fps = 30, Rate = 48000;

    /// <summary>Seconds.</summary>
    const double MostApart = 0.04;

    readonly MediaClock _clock;
    readonly MovieWriter _writer;
    readonly SoundSource _beeper;
    readonly SoundTap _sound;
    readonly CameraTap _pictures;
    readonly List<double> _flashed = [];

    public MovieTests()
    {
        (_clock, _writer) = (new(), new(new MovieFormat(Side, Side, Fps, 1_000_000, 3, Rate, 2)));
        _beeper = new SceneObject("Beeper").Add<SoundSource>();
        // 48000 / 5 = 9600 mono samples last 0.2 seconds, as long as the flashes the tests ask
        // for.
        var beep = new float[Rate / 5];
        // A step of 0.2 radians at 48000 samples a second gives a tone of about 1528 Hz.
        for (var i = 0; i < beep.Length; i++) beep[i] = MathF.Sin(i * 0.2f);
        _beeper.Clip = SoundClip.FromSamples("beep", beep, 1, Rate);
        _sound = new SoundTap(new SceneObject("Listener").Add<SoundListener>(), null);
        // Samples are stamped with the same clock that times the pictures. It counts nanoseconds,
        // hence the factor 1e-9 wherever seconds are needed.
        _sound.Start((samples, _) => _writer.AddSound(samples, _clock.Now));
        _pictures = new CameraTap(Camera, _writer, _clock);
    }

    [Theory]
    [InlineData(1 / 30f)]
    [InlineData(1 / 60f)]
    [InlineData(1 / 23f)]
    public void Picture_and_sound_of_a_long_film_stay_in_step_at_any_frame_rate(float frame)
    {
        // A round lasts 0.37 + 0.2 + 0.43 = 1 second, which gives ten flashes and ten beeps in
        // about ten seconds.
        for (var second = 0; second < 10; second++)
        {
            Film(0.37, frame);
            Flash(0.2, frame);
            Film(0.43, frame);
        }

        // A tuple is evaluated from left to right, so the clock is read before End closes the
        // film.
        var (length, film) = (_clock.Now * 1e-9, End());
        Assert.Equal(length, film.Seconds, 0.1);
        Assert.Equal(10, film.Flashes.Length);
        Assert.Equal(10, film.Beeps.Length);
        InStep(film);
    }

    [Fact]
    public void Long_frames_leave_a_still_picture_but_neither_a_pause_nor_a_sleeping_machine_leaves_a_trace()
    {
        Film(1);
        Loop.Step(0.9f);
        Flash(0.2);
        // The film clock is paused in both rounds, first while the loop runs on and then with the
        // loop paused as well.
        foreach (var hidden in (bool[])[false, true])
        {
            Loop.SetPaused(hidden);
            _clock.Paused = true;
            Film(8);
            _clock.Paused = false;
            Loop.SetPaused(false);
        }

        Film(1);
        Clock.Real += 60;
        Flash(0.2);
        Film(0.7);

        var film = End();
        // 1 + 0.9 + 0.2 + 1 + 0.2 + 0.7 = 4 seconds. The two paused stretches of 8 seconds and the
        // jump of 60 add nothing.
        Assert.Equal(4, film.Seconds, 0.1);
        Assert.Equal(2, film.Beeps.Length);
        InStep(film);
    }

    [Fact]
    public void A_take_that_breaks_off_still_plays()
    {
        Film(0.1);
        Film(1);
        EngineObject.DestroyNow(Camera);
        Film(1);
        var film = End();
        // 0.1 + 1 + 1: the second that passes after the camera is destroyed still counts.
        Assert.Equal(2.1, film.Seconds, 0.1);

        // This writer gets no picture at all, and its sound rate and channel count are 0. It still
        // has to finish as a film with an h264 track and no sound track.
        var empty = new MovieWriter(new MovieFormat(64, 48, Fps, 1_000_000, 3, 0, 0));
        Assert.Equal(["h264"], new FilmReport(Finish(empty.Finish())).Codecs);
    }

    [Fact]
    public void A_film_that_cannot_be_written_says_so_and_holds_nobody_up()
    {
        Film(0.1);
        var odd = new MovieWriter(new MovieFormat(Side + 1, Side, Fps, 1_000_000, 3, 0, 0));
        using (new CameraTap(Camera, odd, _clock)) Film(2);
        Assert.False(Assert.Throws<MediaFailure>(() => Finish(odd.Finish())).NotInstalled);
        // The shared take ran beside the failing one and has to keep its full 0.1 + 2 seconds.
        Assert.Equal(2.1, End().Seconds, 0.1);

        var crowded = new MovieWriter(new MovieFormat(Side, Side, Fps, 1_000_000, 3, Rate, 9));
        Assert.Throws<MediaFailure>(() => Finish(crowded.Finish()));
        // One take succeeded and two failed, yet a single file is left, so failed writers have to
        // clear away their parts.
        Assert.Single(Directory.GetFiles(Path.Combine(Folders.Data, MovieWriter.FolderName)));
    }

    [Fact]
    public void Sound_that_finds_no_room_is_noticed_at_once()
    {
        MovieSound? sound = null;
        Until(() => (sound = OnFullDisk()) != null);
        using (sound)
        {
            sound!.Add(new float[Rate], 1_000_000_000);
            // Failed is read right after Add, so the write must reach the device within Add
            // instead of waiting in a buffer until End.
            Assert.True(sound.Failed);
            Assert.ThrowsAny<IOException>(() => sound.End(1));
        }

        // None while another test program has it open.
        static MovieSound? OnFullDisk()
        {
            try
            {
                // On Linux this device can be opened, but writing to it fails as on a full disk.
                return new MovieSound("/dev/full", Rate, 1);
            }
            catch (IOException)
            {
                return null;
            }
        }
    }

    [Fact]
    public void What_a_killed_program_has_filmed_can_be_played()
    {
        var folder = Path.Combine(Folders.Data, MovieWriter.FolderName);
        var cut = new MovieWriter(new MovieFormat(Side, Side, Fps, 1_000_000, 3, 0, 0), "Mine");
        using (new CameraTap(Camera, cut, _clock)) Film(4);
        var lies = () => Directory.GetFiles(folder, "*.pictures.mp4").Max(file => new FileInfo(file).Length);
        Until(() => lies() > 2000);
        // Single holds because cut was given a note and the shared take was not.
        var stem = Path.GetFileNameWithoutExtension(Directory.GetFiles(folder, "*.note").Single());
        // The parts are copied under another stem while cut is still open, so the copies look as
        // if the program had ended at that moment. Finish then completes the real ones.
        foreach (var part in Directory.GetFiles(folder, stem + "*"))
            File.Copy(part, Path.Combine(folder, "killed-" + Path.GetFileName(part)));
        Finish(cut.Finish());
        End();

        MovieWriter.ForgetFilms();
        // The two are the killed copy and the finished film with a note. The shared take, which
        // has no note, is not listed.
        Assert.Equal(2, MovieWriter.Lost.Count);
        Assert.All(MovieWriter.Lost, film => Assert.Equal("Mine", film.Note));
        // The loop runs over a copy, so it does not depend on Lost staying the same while Forget
        // runs.
        foreach (var film in MovieWriter.Lost.ToList())
        {
            var (path, cover, seconds) = Finish(film.Recover());
            // The copy may lack what had not yet reached the disk, hence the wide range below 4
            // seconds.
            Assert.InRange(new FilmReport(path).Seconds, 1, 4.1);
            Assert.Equal(new FilmReport(path).Seconds, seconds, 0.1);
            Assert.True(File.Exists(cover));
            film.Forget();
        }

        Assert.Empty(Directory.GetFiles(folder));
    }

    [Fact]
    public void What_was_being_filmed_when_the_program_ended_can_be_played_in_another_window()
    {
        var cut = new MovieWriter(new MovieFormat(Side, Side, Fps, 1_000_000, 3, Rate, 1), "Mine");
        using (new CameraTap(Camera, cut, _clock)) Film(4);
        var folder = Path.Combine(Folders.Data, MovieWriter.FolderName);
        Until(() => Directory.GetFiles(folder, "*.pictures.mp4").Max(file => new FileInfo(file).Length) > 2000);
        (Options.Shared, Options.Data) = (Options.Data, Path.Combine(Options.Data, "profile-2"));
        MovieWriter.ForgetFilms();
        // A take that is still being filmed does not count as lost, even when seen from another
        // data folder. It shows up in Lost once Loop.Reset has cut it off.
        Assert.Empty(MovieWriter.Lost);

        Loop.Reset();
        Assert.ThrowsAny<OperationCanceledException>(() => Finish(cut.Finish()));
        Assert.InRange(Finish(Assert.Single(MovieWriter.Lost).Recover()).Seconds, 1, 4.1);
    }

    [Fact]
    public void What_was_filmed_before_the_disk_was_full_is_there_when_there_is_room()
    {
        // This constant hides System.IO.Path within the method, which is why the class is written
        // out in full below.
        const string Path = "PATH";
        var (tools, folder) = (Environment.GetEnvironmentVariable(Path), Directory.CreateTempSubdirectory().FullName);
        var encoder = System.IO.Path.Combine(folder, "ffmpeg");
        // The script passes its arguments to the real encoder, then reports a full disk and exits
        // with 1. The caller thus sees a failure whatever the encoder achieved.
        File.WriteAllText(encoder, "#!/bin/sh\n/usr/bin/ffmpeg \"$@\"\necho No space left on device >&2\nexit 1\n");
        if (!OperatingSystem.IsWindows()) File.SetUnixFileMode(encoder, UnixFileMode.UserRead | UnixFileMode.UserExecute);
        try
        {
            // The folder stands first in the search path, so the script is found before the real
            // encoder.
            Environment.SetEnvironmentVariable(Path, $"{folder}:{tools}");
            var cut = new MovieWriter(new MovieFormat(Side, Side, Fps, 1_000_000, 3, Rate, 1), "Mine");
            using (new CameraTap(Camera, cut, _clock)) Film(4);
            Assert.IsNotType<MediaFailure>(Assert.ThrowsAny<IOException>(() => Finish(cut.Finish())));

            MovieWriter.ForgetFilms();
            // A recovery that fails for want of room must keep the parts, because the last line of
            // the test recovers the same film again.
            Assert.IsNotType<MediaFailure>(
                Assert.ThrowsAny<IOException>(() => Finish(Assert.Single(MovieWriter.Lost).Recover())));
        }
        finally
        {
            // The variable holds for the whole process. Left changed, it would send later encoder
            // runs to the script.
            Environment.SetEnvironmentVariable(Path, tools);
            Directory.Delete(folder, recursive: true);
        }

        Assert.InRange(Finish(Assert.Single(MovieWriter.Lost).Recover()).Seconds, 3.9, 4.2);
    }

    [Fact]
    public void Filming_allocates_nothing()
    {
        // A second is filmed first, so that what is allocated once at the start stays out of the
        // count.
        Film(1);
        Assert.InRange(AllocatedOver(300), 0, 2000);
    }

    /// <summary>
    /// Stopping at half a frame rounds to the nearest number of frames and keeps float error from
    /// adding one. 0.37 seconds at 1/30 is 11.1 frames and takes 11 steps; zero seconds take none.
    /// </summary>
    static void Film(double seconds, float frame = 1f / Fps)
    {
        for (var left = seconds; left > frame / 2; left -= frame) Loop.Step(frame);
    }

    /// <summary>
    /// The start is posted to the loop, so the noted time, the beep and the white picture begin
    /// together inside a step. The colour goes back once the frames have passed.
    /// </summary>
    void Flash(double seconds, float frame = 1f / Fps)
    {
        Loop.Post(() =>
        {
            _flashed.Add(_clock.Now * 1e-9);
            _beeper.Play();
            Camera.ClearColor = Color.White;
        });
        Film(seconds, frame);
        Camera.ClearColor = Blue;
    }

    /// <summary>
    /// Film and script are compared, then pictures with sound, since two errors of 0.04 in opposite
    /// directions would otherwise add up to 0.08. The limit is a little more than one picture at 30
    /// a second. Zip ends with the shorter list, so counts are left to the caller.
    /// </summary>
    void InStep(FilmReport film)
    {
        Assert.All(film.Flashes.Zip(_flashed), pair => Assert.Equal(pair.Second, pair.First, MostApart));
        Assert.All(film.Beeps.Zip(_flashed), pair => Assert.Equal(pair.Second, pair.First, MostApart));
        Assert.All(film.Flashes.Zip(film.Beeps), pair => Assert.Equal(pair.Second, pair.First, MostApart));
    }

    /// <summary>
    /// Both taps are closed before Finish, so nothing more is added to a film that is being
    /// completed.
    /// </summary>
    FilmReport End()
    {
        _sound.Stop();
        _pictures.Dispose();
        var film = new FilmReport(Finish(_writer.Finish()));
        Assert.Equal(["h264", "aac"], film.Codecs);
        Assert.Equal((Side, Side, Fps), (film.Width, film.Height, film.Fps));
        return film;
    }
}
