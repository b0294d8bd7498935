/*
 * Records films of the stage with the video recorder and inspects the written file through
 * FilmReport. A recording borrows the lens, the sticker canvas and the panel order, so the tests
 * compare these before and after, also when writing fails or a photo is taken in between. The loop
 * is stepped by hand at the film's rate, which makes lengths and the offset between picture and
 * sound predictable. WhiteSheet and Flashes supply content that can be recognised in the result.
 */
using Lumo.App;
using Lumo.App.Panel;
using static Lumo.CameraDirector;

namespace Lumo.Client.Tests;

public class RecordingTests() : StageTest(graphics: true)
{
    /// <summary>
    /// One picture of a film at 30 a second, so 30 steps of this length make one second.
    /// </summary>
    const float Frame = 1 / 30f;

    static VideoRecorder Recorder => VideoRecorder.Instance;

    static Camera[] Cameras => [Lens, RecordingSetup.Instance.stickerCamera];

    [Fact]
    public void A_film_of_the_stage_has_picture_and_sound_in_step_and_leaves_the_screen_as_it_was()
    {
        PutOwn(TestAvatars.Starters[2]);
        Stage.ChangeDefaultLightRole();
        CutTo(CameraStatus.Produce);
        Advance(0.6);
        var panels = UIPanelManager.Instance.panelRoot.Get<Canvas>()!;
        // Taken before the start, since recording changes these values; the panel order, for one,
        // becomes -10 meanwhile.
        var usual = Routing();

        var (path, duration) = ("", 0f);
        Recorder.StartRecording(Cameras, true, false, (file, seconds) => (path, duration) = (file, seconds), -1);
        Assert.Equal(-10, panels.Order);
        Flashes(10);
        Picture("filming");
        Finish(Recorder.StopRecording());
        Assert.Equal(usual, Routing());

        var film = new FilmReport(path);
        if (PictureFolder != null) File.Copy(path, Path.Combine(PictureFolder, "film.mp4"), overwrite: true);
        Assert.Equal(["h264", "aac"], film.Codecs);
        Assert.Equal((800, 1200, 30), (film.Width, film.Height, film.Fps));
        Assert.Equal(duration, film.Seconds, 0.1);
        Assert.Equal(10, film.Flashes.Length);
        Assert.Equal(10, film.Beeps.Length);
        // Flashes and beeps are paired in order, which needs the equal counts checked above. The
        // allowed 0.04 seconds are a little more than one picture, 0.033.
        Assert.All(film.Flashes.Zip(film.Beeps), pair => Assert.InRange(Math.Abs(pair.First - pair.Second), 0, 0.04));

        var sound = Recorder.GetRecordedAudioClip()!;
        Assert.StartsWith("recording_", sound.Name);
        Assert.Equal(film.Seconds, sound.Length, 0.1);

        (int, RenderTexture?, CanvasMode, bool) Routing()
        {
            var setup = RecordingSetup.Instance;
            var shown = setup.mainCanvasBackground.Object.Active;
            return (panels.Order, Lens.Target, setup.stickerCanvas.Mode, shown);
        }
    }

    [Fact]
    public void A_recording_ends_by_itself_after_its_length_and_stands_still_with_the_program()
    {
        var (path, heard, seconds) = ("", 0, 0f);
        Recorder.onRecording += (now, total) => (heard, seconds) = (heard + 1, now);
        Recorder.StartRecording(Cameras, false, false, (file, _) => path = file, 2);
        // A start during a running recording is ignored: neither its callback nor its length of 1
        // second may take effect.
        Recorder.StartRecording(Cameras, true, false, (_, _) => Assert.Fail("It started twice."), 1);
        for (var i = 0; i < 30; i++) Loop.Step(Frame);
        // One second has been filmed by now. The 90 paused steps would be three more, and if they
        // counted, the film would not come out at 2 seconds.
        Loop.SetPaused(true);
        for (var i = 0; i < 90; i++) Loop.Step(Frame);
        Loop.SetPaused(false);
        Until(() => path != "");
        Assert.InRange(seconds, 2, 2.1f);
        Assert.True(heard > 50);

        var film = new FilmReport(path);
        Assert.Equal(["h264"], film.Codecs);
        Assert.Equal(2, film.Seconds, 0.15);
        Assert.Null(Recorder.recordAudioClip);
        Until(() => !RecordingSetup.Instance.Recording);
        // Stopping once more after the recording has ended by itself must finish without an error.
        Finish(Recorder.StopRecording());
    }

    [Fact]
    public void A_film_that_cannot_be_written_leaves_a_working_recorder()
    {
        var films = Path.Combine(Folders.Data, "films");
        // A file takes the place of the films folder, so nothing can be written into it. The error
        // comes out of StopRecording, and the callback is not run.
        File.WriteAllText(films, "");
        Recorder.StartRecording(Cameras, true, false, (_, _) => Assert.Fail("There is no film."), -1);
        Advance(0.2);
        Assert.ThrowsAny<IOException>(() => Finish(Recorder.StopRecording()));
        Assert.False(Recorder.recording || RecordingSetup.Instance.Recording);

        // With the obstacle gone, the same recorder has to produce a film, which shows that the
        // failure left no state behind.
        File.Delete(films);
        var path = "";
        Recorder.StartRecording(Cameras, true, false, (file, _) => path = file, -1);
        Advance(0.2);
        Finish(Recorder.StopRecording());
        Assert.True(File.Exists(path));
    }

    [Fact]
    public void A_photo_may_be_taken_while_the_screen_is_prepared_for_a_film()
    {
        // Prepared twice here and ended twice below, to show that repeated calls do no harm and
        // that the lens has no target in the end.
        RecordingSetup.Instance.PrepareRecording();
        RecordingSetup.Instance.PrepareRecording();
        Frames(3);
        var target = Lens.Target;
        var photo = Finish(Controller.TakePhoto(PhotoType.WholeRender, save: false))!.texture!;
        Assert.Equal((1080, 1620), (photo.Width, photo.Height));
        // The photo needs the lens for itself and has to give back the very target that the
        // preparation had set.
        Assert.Same(target, Lens.Target);
        RecordingSetup.Instance.EndRecording();
        RecordingSetup.Instance.EndRecording();
        Assert.False(Lens.Target);
    }

    [Fact]
    public void A_cover_shows_what_the_film_does_and_is_refused_without_one()
    {
        Assert.Null(Finish(Controller.TakeCover("covers")));
        RecordingSetup.Instance.PrepareRecording();
        var sheet = WhiteSheet();
        var cover = Finish(Controller.TakeCover("covers"))!;
        Assert.Equal(new FileInfo(cover.path).Length, cover.size);
        Assert.Equal((RecordingSetup.Width, RecordingSetup.Height), (cover.texture!.Width, cover.texture.Height));
        // The sheet covers the whole picture, so one byte below 255 would mean that something else
        // shows through or that the cover misses the sticker canvas.
        Assert.DoesNotContain(cover.texture.ReadPixels(), value => value < 255);
        EngineObject.DestroyNow(sheet.Object);
        RecordingSetup.Instance.EndRecording();
    }

    static Image WhiteSheet()
    {
        // Anchors from zero to one with no extra size stretch the sheet over the whole canvas,
        // whatever its size.
        var sheet = new SceneObject("sheet", RecordingSetup.Instance.stickerCanvas.Node, rect: true).Add<Image>();
        (sheet.Rect.AnchorMin, sheet.Rect.AnchorMax, sheet.Rect.SizeDelta) = (Vector2.Zero, Vector2.One, Vector2.Zero);
        return sheet;
    }

    /// <summary>A white sheet over the stage and a tone, at the same moment once a second.</summary>
    static void Flashes(int seconds)
    {
        // A fifth of a second at 48,000 samples a second, 9600 in all. A step of 0.2 radians a
        // sample gives a tone of about 1528 Hz.
        var beep = new float[48000 / 5];
        for (var i = 0; i < beep.Length; i++) beep[i] = MathF.Sin(i * 0.2f);
        var source = SceneObject.Find("MapBGM")!.Get<SoundSource>()!;
        (source.Clip, source.Loop) = (SoundClip.FromSamples("beep", beep, 1, 48000), false);
        var sheet = WhiteSheet();
        sheet.Object.Active = false;
        for (var frame = 0; frame < seconds * 30; frame++)
        {
            // The sheet shows from frame 10 to 15 of each second, then goes at 16: six pictures,
            // or 0.2 seconds, as long as the tone.
            if (frame % 30 == 10)
            {
                // Posted to the loop so that the sheet and the tone begin together within the step
                // that follows.
                Loop.Post(() =>
                {
                    sheet.Object.Active = true;
                    source.Play();
                });
            }

            if (frame % 30 == 16) sheet.Object.Active = false;
            Loop.Step(Frame);
        }
    }
}
