/*
 * Plays the app as a user would, from the home screen through music or motion to the finished film
 * or photo. ToStage sets the language, starts the app and opens the stage; from there Play runs
 * small scripts of taps, waits and pictures, one command a line. Between the scripts the tests
 * read the app's own managers, to see that what was chosen is what plays and is filmed.
 */
using Lumo.App;
using Lumo.App.Data;
using Lumo.Character;

namespace Lumo.Client.Tests;

/// <summary>What somebody who shoots alone chooses, from the home screen to the film.</summary>
public class ChooseForFilmTests : AppTest
{
    /// <summary>
    /// Runs before every test, and so before ToStage starts the app.
    /// </summary>
    public ChooseForFilmTests() => HaveSignedIn();

    static ProduceAudioManager Music => ProduceAudioManager.Instance;

    void ToStage(string language)
    {
        // Region and language are set before the start, so that the app comes up with them.
        Settings.Set("region", "oversea");
        Settings.Set("language", language);
        StartApp();
        Reach(ScreenName.MainPanel);
        Play("tap makePhotoButton\nwait ProduceSinglePanel");
    }

    [Theory]
    [InlineData("en")]
    [InlineData("zh")]
    public void Music_is_tried_taken_filmed_and_dropped(string language)
    {
        ToStage(language);
        Play($"tap musicButton\nwait cell1[2]\nwait 1\npicture music-{language}-1-list\ntap cell1[2]\nwait useButton");
        Play($"wait 0.5\npicture music-{language}-2-plays");
        Assert.True(Music.m_PreviewAudio.Playing);
        // Trying a piece plays it but does not take it: the name stays empty until useButton is
        // tapped.
        Assert.Equal("", Music.playedMusicName);

        Play("tap useButton\nwait gone MusicPanel\nwait 0.5");
        var chosen = Music.TempMusic;
        Assert.NotEqual("", Music.playedMusicName);
        // Tries a second piece while one is taken. Going back without useButton must restore the
        // first, which is why its name is kept in chosen.
        Play($"tap musicButton\nwait cell1[1]\nwait 0.7\npicture music-{language}-3-taken\ntap cell1[1]\nwait useButton");
        Assert.NotEqual(chosen, Music.TempMusic);
        Play("tap MusicPanel/backButton\nwait gone MusicPanel");
        Assert.Equal(chosen, Music.TempMusic);

        Play("tap doProduceButton\nwait pauseButton\nwait 2");
        Assert.Equal((true, chosen), (Music.m_CoderAudio.Playing, Music.m_CoderAudio.Clip!.Name));
        Play("tap pauseButton\nwait ProducePreviewPanel");
        // Single also demands that filming has left exactly one draft.
        var film = new FilmReport(DraftDataManager.Instance.DraftDict.Values.Single().AssetPath);
        // The film must not be silent: its loudest sample, up or down, has to pass 0.05.
        Assert.True(film.Sound.Max(Math.Abs) > 0.05f);
        Play("tap exitButton\nwait ProduceSinglePanel\ntap musicButton");
        Play($"tap cancel\nwait gone usingMusic\nwait 0.3\npicture music-{language}-4-dropped");
        Assert.Equal((false, ""), (Music.m_PreviewAudio.Playing, Music.TempMusic));
        Play("key back\nwait gone MusicPanel\ntap exitButton\nwait MainPanel");
    }

    [Theory]
    [InlineData("en")]
    [InlineData("zh")]
    public void A_motion_goes_on_in_the_photo_and_the_film(string language)
    {
        ToStage(language);
        Play($"tap actionButton\nwait cell2\nwait 1\npicture motion-{language}-1-list\ntap cell2\nwait selectedIcon\nwait 1");
        var avatar = CharacterManager.Instance.GetController()!.animationController!;
        var motion = avatar.CurrentAnimationAssetName;
        Assert.NotNull(motion);
        // The first tap ends the looping. After 4 seconds the avatar stands in its default
        // animation, though the name of the motion is still the same.
        Play("tap loopIcon\nwait 4");
        Assert.Equal((motion, true), (avatar.CurrentAnimationAssetName, avatar.IsDefaultAnimation));
        // The second tap lets it loop again, so the motion is still running when the film is
        // checked.
        Play("tap loopIcon\nwait 0.5");
        Play($"picture motion-{language}-2-plays\ntap MotionPanel/backButton\nwait gone MotionPanel\nwait 1");
        Play($"picture motion-{language}-3-stage\ntap doProduceButton\nwait pauseButton\nwait 1.5\npicture motion-{language}-4-film");
        Assert.Equal((motion, false), (avatar.CurrentAnimationAssetName, avatar.IsDefaultAnimation));
        Play("tap pauseButton\nwait ProducePreviewPanel\ntap exitButton\nwait ProduceSinglePanel\ntap photoButton");
        Play($"tap doProduceButton\nwait ProducePublishPanel\nwait 0.5\npicture motion-{language}-5-photo");
    }

    [Fact]
    public void The_sound_files_of_this_device_are_a_list_of_their_own()
    {
        var folder = Folders.Music;
        var song = Directory.GetFiles(Path.Combine(Loop.Options.Content, "host", "music"), "*.ogg")[0];
        // The name has a tag, a number sign and an ending in capitals. The list shows the tag as
        // plain text and cuts the name after 12 characters, while playedMusicName keeps it whole.
        File.Copy(song, Path.Combine(folder, "My <b>long song #1.OGG"), overwrite: true);
        File.WriteAllText(Path.Combine(folder, "notes.txt"), "");
        File.WriteAllText(Path.Combine(folder, "broken.mp3"), "not a song");
        ToStage("en");

        Play("tap musicButton\nwait cell1\ntap text \"My files\"\nwait text \"My <b>long s...\"\nwait 1");
        Play("tap text \"broken.mp3\"\nwait 1\npicture music-own-broken");
        // The broken file is listed and can be tapped, but it does not become the chosen music.
        Assert.Equal("", Music.TempMusic);
        Play("tap text \"My <b>long s...\"\nwait useButton\nwait 0.5\npicture music-own\ntap useButton\nwait gone MusicPanel");
        Assert.Equal("My <b>long song #1.OGG", Music.playedMusicName);
    }
}
