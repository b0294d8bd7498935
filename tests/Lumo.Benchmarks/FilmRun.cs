/*
 * Films the stage with VideoRecorder and has two modes. Without an argument, Play runs the same
 * 300 frames first plain and then during a recording, and the differences are the cost of filming.
 * With a number of seconds, Film records at the pace of the real clock while FilmMarks changes the
 * brightness and beeps, then reads the finished file back and compares it with what was drawn.
 * Keep copies the film to a folder if one is named in the environment.
 */
using System.Diagnostics;
using Lumo.Testing;

namespace Lumo.Benchmarks;

/// <summary>What it costs to film the stage while it plays, or whether a long film is as it should be.</summary>
sealed class FilmRun : ITimedRun
{
    const int Frames = 300, Fps = 30, Rate = 48000;
    const double Dearest = 10, SlowestFrame = 1000.0 / 24, MostApart = 40;

    /// <summary>Bytes. Now and then an avatar looks elsewhere; the film itself takes nothing.</summary>
    const int MostAllocated = Frames;

    public string Name => "film";

    public string About => "frames of the stage with and without a recording of 800 x 1200 pixels and its sound; "
        + "with a number of seconds, a film of that length at the pace of the clock";

    public bool Run(string[] arguments)
    {
        using var bench = new ClientBench(Output.Offscreen);
        AvatarStage.Clear(Name);
        var camera = AvatarStage.DefaultStage();
        ClientBench.Finish(AvatarStage.AddResident(0));
        (camera.Fov, camera.Node.Position, camera.Enabled) = (36, new Vector3(0, 1.62f, 4.5f), true);
        camera.Node.LookAt(new Vector3(0, 0.9f, 0));
        if (arguments is [var seconds]) return Film(camera, int.Parse(seconds));
        // Starts before both measurements, so that playing sound is part of each and cancels out
        // in the difference.
        PlayMusic();

        var plain = Play();
        VideoRecorder.Instance.StartRecording(
            [camera, RecordingSetup.Instance.stickerCamera], recordAudio: true, false, (path, _) => Keep(path), -1);
        var filming = Play();
        ClientBench.Finish(VideoRecorder.Instance.StopRecording());

        Bench.Report("frame of the stage, median", plain.Median, "ms");
        Bench.Report("frame while it is filmed, median", filming.Median, "ms");
        Bench.Report("processor time on top, all threads", filming.Work - plain.Work, "ms");
        // Only these two have a limit and decide the result. The single & evaluates both, so the
        // second is reported even if the first fails.
        return Bench.Report("filming on top", filming.Median - plain.Median, "ms", Dearest)
            & Bench.Report($"allocated in {Frames} frames", filming.Allocated, "bytes", MostAllocated);
    }

    /// <summary>However slow the machine is, the film shows all that was drawn, and its sound stays in step.</summary>
    static bool Film(Camera camera, int seconds)
    {
        Loop.Options.ManualClock = false;
        var marks = new SceneObject("Marks").Add<FilmMarks>();
        FilmReport? film = null;
        VideoRecorder.Instance.StartRecording([camera, RecordingSetup.Instance.stickerCamera], recordAudio: true, false,
            (path, _) =>
            {
                Keep(path);
                film = new(path);
            }, -1);
        marks.Begin();
        var (began, last, frames) = (Stopwatch.GetTimestamp(), 0.0, 0);
        for (var now = 0.0; now < seconds; frames++)
        {
            // Waits until a thirtieth of a second after the last step began. If a step took
            // longer, the rest is negative and the next one starts at once.
            var rest = last + 1.0 / Fps - Stopwatch.GetElapsedTime(began).TotalSeconds;
            // Rounded up so as not to wake early: 12.1 ms become 13.
            if (rest > 0) Thread.Sleep((int)Math.Ceiling(rest * 1000));
            now = Stopwatch.GetElapsedTime(began).TotalSeconds;
            // The step gets the time that has really passed, so a slow machine draws fewer frames
            // but the stage keeps up with the clock.
            Loop.Step((float)(now - last));
            last = now;
        }

        // The callback above has to have run before film is used, so the recording is finished
        // first.
        ClientBench.Finish(VideoRecorder.Instance.StopRecording());
        var pictures = film!.Brightness;

        // Without one in the middle, its neighbours look alike: two changes less.
        var changes = 1 + pictures.Zip(pictures.Skip(1)).Count(pair => Math.Abs(pair.First - pair.Second) > FilmMarks.Step / 2);
        // Takes an index so that ^1 means the last mark in either list. Comparing the first and
        // last pair shows whether sound drifts away from the picture.
        double Apart(Index mark) => Math.Abs(film.Flashes[mark] - film.Beeps[mark]) * 1000;
        Bench.Report("length of the film", film.Seconds, "s");
        Bench.Report("pictures in it", pictures.Length, "");
        Bench.Report("frames of the stage a second", frames / last, "");
        // For the pictures missing: dark, bright, dark are three changes; without the bright one a
        // single change is found, and (3 - 1) / 2 = 1. The division drops an odd change left over.
        return Bench.Report("frame of the stage, average", last * 1000 / frames, "ms", SlowestFrame)
            & Bench.Report("drawn and not shown", (marks.Changes - changes) / 2, "", limit: 1)
            & Bench.Report("flashes without a beep", Math.Abs(film.Flashes.Length - film.Beeps.Length), "", limit: 0)
            & Bench.Report("picture and sound apart at the beginning", Apart(0), "ms", MostApart)
            & Bench.Report("picture and sound apart at the end", Apart(^1), "ms", MostApart);
    }

    static void PlayMusic()
    {
        var music = SceneObject.Find("MapBGM")!.Get<SoundSource>()!;
        var tone = new float[Rate];
        // One second holds 440 whole waves, so the end of the clip meets its beginning without a
        // jump.
        for (var i = 0; i < tone.Length; i++) tone[i] = MathF.Sin(MathF.Tau * 440 * i / Rate);
        music.Clip = SoundClip.FromSamples("tone", tone, 1, Rate);
        music.Play();
    }

    /// <summary>Frames at the pace of a film, after a second to warm up.</summary>
    static Figures Play()
    {
        var (times, work, before) = (new double[Frames], new double[Frames], 0L);
        // Negative frames are the warm-up: they step and sleep like the rest but are neither
        // stored nor counted.
        for (var frame = -Fps; frame < Frames; frame++)
        {
            if (frame == 0) before = GC.GetAllocatedBytesForCurrentThread();
            // Read again only after the sleep, so that work which other threads do between two
            // steps, such as encoding, belongs to the frame.
            var used = Environment.CpuUsage.TotalTime;
            // The lambda is static and captures nothing, which keeps the measuring itself from
            // allocating in the counted frames.
            var taken = Bench.Time(static () => Loop.Step(1f / Fps));
            var rest = 1000.0 / Fps - taken;
            if (rest > 0) Thread.Sleep((int)rest);
            if (frame < 0) continue;
            (times[frame], work[frame]) = (taken, (Environment.CpuUsage.TotalTime - used).TotalMilliseconds);
        }

        var allocated = GC.GetAllocatedBytesForCurrentThread() - before;
        return new Figures(Bench.Percentile(times, 50), Bench.Percentile(work, 50), allocated);
    }

    static void Keep(string path)
    {
        if (Environment.GetEnvironmentVariable("LUMO_PICTURES") is { } folder)
            File.Copy(path, Path.Combine(folder, "film.mp4"), overwrite: true);
    }

    /// <summary>Milliseconds of a frame on the clock and of all threads, and bytes of all frames.</summary>
    readonly record struct Figures(double Median, double Work, long Allocated);
}
