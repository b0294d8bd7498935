/*
 * Tests the three layers of sound: the mixer manager with its volumes and groups, the music
 * manager that loads, tries and chooses pieces, and the bus that sums up named sounds. Music moves
 * from PreviewMusic to UseMusic, then plays through the recorder's source until it is cleared.
 * Loading tests use the test server and wait for the returned task, while time is advanced by hand
 * for fades and playing positions. Clips are checked for being freed as well as for being silent.
 */
using Lumo.App;
using Lumo.App.Data;
using Lumo.AssetBundles;

namespace Lumo.Client.Tests;

public class SoundTests : ClientTest
{
    const string Host = "https://assets.lumo.test/music/";

    public SoundTests() => LoadDemo();

    static AudioMixerManager Mixer => AudioMixerManager.Instance;

    static ProduceAudioManager Music => ProduceAudioManager.Instance;

    static SoundSource Preview => Music.m_PreviewAudio;

    static SoundSource Map => SceneObject.Find("MapBGM")!.Get<SoundSource>()!;

    [Fact]
    public void Volumes_are_told_in_decibels_and_a_later_fade_takes_the_place_of_an_earlier_one()
    {
        var mixer = Mixer.mixer.Single(each => each.Name == "MapAudioMixer");
        Assert.Same(mixer, Map.Group!.Mixer);
        // From 1 downwards the level falls by 60 decibels for the whole range: 0.5 gives -30 and
        // 0.25 gives -45. Zero is a case of its own and gives -80, not -60.
        foreach (var (value, decibels) in ((float, float)[])[(0, -80), (1, 0), (0.25f, -45), (0.5f, -30)])
        {
            Mixer.ControlMapBGM_Volume(value, 0);
            Assert.Equal(decibels, mixer.Get("Bgm"));
        }

        // This fade starts at -30, where the loop above ended, and is only a third done after one
        // second.
        Mixer.ControlMapBGM_Volume(0, 3);
        Advance(1);
        Assert.InRange(mixer.Get("Bgm"), -70, -40);
        Mixer.ControlMapBGM_Volume(1, 1);
        // Four seconds outlast the two that the first fade still had to go, so it would pull the
        // level down again if it were still running.
        Advance(4);
        Assert.Equal(0, mixer.Get("Bgm"));
        // An unknown mixer name must be passed over without an exception.
        Mixer.SetAudioMixerVolume("no such mixer", "Bgm", 1);
    }

    [Fact]
    public void Only_one_of_a_group_sounds_at_a_time()
    {
        var (preview, recorder) = (Music.m_PreviewAudio, Music.m_CoderAudio);
        Assert.False(Mixer.SetPreviewAudioSource(null));
        foreach (var source in (SoundSource[])[Map, preview, recorder]) source.Clip = Silence();
        Mixer.SetRecorderAudioSourcePlayOrPause(true, false);
        // With true as the second argument the preview joins the recorder. The map's call below
        // passes false and so stops both.
        Mixer.SetPreviewAudioSourcePlayOrPause(true, true);
        Assert.Equal([recorder, preview], Mixer.currentPlayingAudio);

        Mixer.SetMapBGMPlayOrPause(true, false);
        Assert.Equal([Map], Mixer.currentPlayingAudio);
        Assert.False(preview.Playing || recorder.Playing);

        Mixer.RestartMusic(preview, true);
        Assert.Equal([Map], Mixer.currentPlayingAudio);
        // Leaving the group rule aside lets all three sources sound together, which the calls
        // above did not allow.
        Mixer.ContinueAllMusic(ignoreMutexRelation: true);
        Assert.Equal(3, Mixer.currentPlayingAudio.Count);
        Mixer.ClearAllMusic();
        Assert.Empty(Mixer.currentPlayingAudio);
        Assert.False(Map.Clip);
    }

    [Fact]
    public void A_piece_is_tried_chosen_paused_with_the_stage_and_dropped()
    {
        _ = Server;
        var piece = new ProduceAssetModel
        {
            assetAddress = Host + "music_first_light.ogg",
            assetName = "First Light",
            assetType = 7,
            id = 100002
        };
        Assert.True(Finish(Music.PreviewMusic(piece, AssetLoadMode.Normal)));
        Assert.Equal((true, true, 0.5f), (Preview.Playing, Preview.Loop, Preview.Volume));
        Assert.Equal(piece.assetAddress, Music.TempMusic);
        var clip = Preview.Clip!;

        // It is there already, and on the device for the next time.
        Server.Switches.Add(new("*", Lumo.Server.Outcome.Fail));
        // The server is set to fail by now, so this can only succeed with what was loaded for the
        // preview; the clip has to be the same object.
        Assert.True(Finish(Music.UseMusic(piece, AssetLoadMode.Normal)));
        Assert.Same(clip, Preview.Clip);
        Assert.Equal("First Light", Music.CoderMusicName);
        Assert.Equal(100002, CurrentCellData.Instance.GetUsingID(CurrentCellData.music));
        Assert.Equal("music_first_light.ogg", Music.CoderMusic!.assetName);

        Music.StopPreview();
        Music.PlayCoderMusic();
        Assert.False(Preview.Playing);
        Advance(2);
        Assert.Equal(2, Music.m_CoderAudio.Time, 0.1f);
        Music.StopPlay();
        // The second that passes while the music is stopped must not move the position: it goes on
        // from 2, not from 3.
        Advance(1);
        Music.ContinueAudio();
        Assert.Equal(2, Music.m_CoderAudio.Time, 0.1f);
        Assert.True(Music.m_CoderAudio.Playing);

        Music.ClearMusic();
        // Freeing the clip takes effect only once the loop has run. A destroyed clip then counts
        // as false.
        Frames();
        Assert.False(Music.m_CoderAudio.Playing || clip);
        Assert.Null(Music.CoderMusic);
        Assert.Equal("", Music.playedMusicName);
    }

    [Fact]
    public void A_piece_that_is_dropped_while_another_one_is_tried_is_freed()
    {
        _ = Server;
        var pieces = new[] { "music_first_light.ogg", "music_cat_nap.ogg" }.Select(
            name => new ProduceAssetModel { assetAddress = Host + name, assetType = 7 }).ToList();
        Assert.True(Finish(Music.UseMusic(pieces[0], AssetLoadMode.Silent)));
        var chosen = Preview.Clip;
        Assert.True(Finish(Music.PreviewMusic(pieces[1], AssetLoadMode.Silent)));
        // Clearing must free the chosen clip, although the preview source has moved on to another
        // one, and must leave that other one playing.
        Music.ClearMusic();
        Frames();
        Assert.True(!chosen && Preview.Playing);
    }

    [Fact]
    public void Music_that_cannot_be_played_is_told_and_a_late_one_stays_silent()
    {
        _ = Server;
        var good = new ProduceAssetModel { assetAddress = Host + "music_cat_nap.ogg", assetType = 7 };
        Assert.True(Finish(Music.PreviewMusic(good, AssetLoadMode.Silent)));
        // Three ways to fail: an address with nothing behind it, a local file that holds no sound,
        // and an address with an ending that is not music. None of them may disturb the piece
        // already playing.
        var (gone, text, page) = (Host + "gone.mp3", Folder.Write("song.mp3", "no song"), Host + "song.txt");
        Assert.False(Finish(Music.PreviewMusic(new() { assetAddress = gone, assetType = 7 }, AssetLoadMode.Silent)));
        Assert.Equal(AssetLoadStates.faild, Music.LoadState);
        Assert.False(Finish(Music.PreviewMusic(new() { assetAddress = text, assetType = 8 }, AssetLoadMode.Silent)));
        Assert.False(Finish(Music.PreviewMusic(new() { assetAddress = page, assetType = 7 }, AssetLoadMode.Silent)));
        Assert.Equal((true, good.assetAddress), (Preview.Playing, Music.TempMusic));
        Music.Clean();

        // Not waited for, so that the preview is stopped while the piece is still loading. The
        // load then has to report false and must not start to play.
        var late = Music.PreviewMusic(
            new() { assetAddress = Host + "music_confetti.ogg", assetType = 7 }, AssetLoadMode.Silent);
        Music.StopPreview();
        Assert.Equal(AssetLoadStates.none, Music.LoadState);
        Assert.False(Finish(late));
        Assert.False(Preview.Playing);
    }

    [Fact]
    public void The_bus_gives_every_sound_a_name_and_plays_their_sum_at_its_end()
    {
        var bus = AudioMixingManager.Instance;
        var clip = SoundClip.FromSamples("Hit", [.. Enumerable.Repeat(0.3f, 48000)], 1, 48000);
        Assert.Equal("", bus.PlaySound(null, 1, true, true));
        // A name already taken gets a number, so each sound can be addressed alone, as StopSound
        // does with Hit1 below.
        Assert.Equal(
            ["Hit", "Hit1", "Hit2"], Enumerable.Range(0, 3).Select(_ => bus.PlaySound(clip, 1, true, loop: true)));
        // A volume of 9 is cut to 4. The sound is removed again before the loudness is measured.
        var loud = bus.PlaySound(clip, 9, muteOwnOutput: true, loop: true);
        Assert.Equal(4, bus.GetSound(loud)!.Get<AudioMixerSessionInput>()!.volume);
        bus.RemoveSound(loud);
        // Three constant sounds of 0.3 add up to 0.9; without Hit1 two remain and give 0.6.
        Assert.Equal(0.9f, Loudest(), 0.01f);
        bus.StopSound("Hit1");
        Assert.Equal(0.6f, Loudest(), 0.01f);
        bus.monitor.mute = true;
        Assert.Equal(0, Loudest());
    }

    /// <summary>
    /// One second of zeros at 48,000 samples a second, for tests that only need a source to have
    /// something to play.
    /// </summary>
    static SoundClip Silence() => SoundClip.FromSamples("silence", new float[48000], 1, 48000);

    /// <summary>
    /// Lets a tenth of a second pass first, so that a change just made has reached the output, and
    /// then keeps the highest sample of the next tenth. Starting at 0, it sees positive peaks only.
    /// </summary>
    static float Loudest()
    {
        var loudest = 0f;
        Advance(0.1);
        var tap = new SoundTap(Mixer.lisener!, null);
        tap.Start((samples, _) => loudest = Math.Max(loudest, samples.Max()));
        Advance(0.1);
        tap.Stop();
        return loudest;
    }
}
