/*
 * Tests the pages of the studio whose choices are made in a popup, the chooser: how the two open,
 * close and come back together, and what a tap in the chooser does. Pages are pushed on Panels and
 * their choosers appear under Popups. The constructor first lays SettingChangePanel at the bottom,
 * the page that key back has to lead to. Panels slide over many frames, so the tests wait for
 * PanelChanging to end before they go on.
 */
using Lumo.App;
using Lumo.App.Command;
using Lumo.App.CreatePanel;
using Lumo.App.Data;
using Lumo.App.Panel;

namespace Lumo.Client.Tests;

/// <summary>The pages that lead to one chooser, as links open them.</summary>
public class ChooserTests : StageTest
{
    public ChooserTests()
    {
        PutOwn();
        CommandManager.Instance.Init();
        Panels.PushPanel(ScreenName.SettingChangePanel);
        Until(() => !Panels.PanelChanging);
    }

    static RectNode Popups => UIPopupPanelManager.Instance.popupPanelRoot;

    static UIPanelManager Panels => UIPanelManager.Instance;

    /// <summary>
    /// Two pages have a button that opens a further popup; null marks those without one.
    /// </summary>
    [Theory]
    [InlineData(ScreenName.ProduceActionPanel, "movementButton", ScreenName.MovementPopupPanel)]
    [InlineData(ScreenName.ProduceShotPanel, "sightButton", ScreenName.SightPopupPanel)]
    [InlineData(ScreenName.ProduceBackgroundPanel, null, null)]
    [InlineData(ScreenName.ProduceEffectPanel, null, null)]
    public void A_page_goes_with_its_chooser(string page, string? button, string? child)
    {
        LumoURI.OpenURL("kuvo://panel://" + page);
        Play($"wait cells2\nwait 1\ntap cells2\nwait selectBorderImg\npicture chooser-{page}");
        if (button != null)
        {
            // Key back closes the inner popup alone: the chooser is there again and the page is
            // still the current one.
            Play($"tap {button}\nwait {child}\nkey back\nwait gone {child}\nwait cells2");
            Assert.Equal(page, Panels.GetCurrentPanelName());
        }

        // A page above takes the chooser down, and it comes back afterwards.
        Panels.PushPanel(ScreenName.UserGraphicSettingPanel);
        // The name alone is not enough, as the change may still be running when it is right
        // already.
        Until(() => Panels.GetCurrentPanelName() == ScreenName.UserGraphicSettingPanel && !Panels.PanelChanging);
        Panels.PopPanel();
        // One key back takes away the chooser and its page together.
        Play("wait cells2\nwait 1\nkey back");
        Until(() => Panels.GetCurrentPanelName() == ScreenName.SettingChangePanel && !Panels.PanelChanging);
    }

    /// <summary>The buttons are still on their way out when the second tap comes.</summary>
    [Fact]
    public void Of_two_quick_taps_the_first_one_counts()
    {
        Panels.PushPanel(ScreenName.MotionPanel);
        Play("wait MotionPanel/movementButton\nwait 1");
        var page = (MotionPanel)Panels.currentPanel!;
        // Invokes the buttons directly, as a scripted tap could not be placed so exactly. Five
        // frames later the first choice is still sliding in, and the second must not replace it.
        page.movementButton.Clicked.Invoke();
        Frames(5);
        page.locationButton.Clicked.Invoke();
        Play("wait MovementPopupPanel\nwait 1\nwait gone movementButton");
    }

    [Fact]
    public void Who_goes_back_at_once_finds_no_picker_there()
    {
        // Lies directly under MotionPanel, so it is what key back uncovers.
        Panels.PushPanel(ScreenName.SettingChangePanel);
        Until(() => !Panels.PanelChanging);
        Panels.PushPanel(ScreenName.MotionPanel);
        Play("wait MotionPanel/movementButton\nwait 1");
        ((MotionPanel)Panels.currentPanel!).movementButton.Clicked.Invoke();
        Frames(5);
        // The two seconds give a picker that was already on its way the time to turn up wrongly.
        Play("key back\nwait 2");
        Assert.Equal(ScreenName.SettingChangePanel, Panels.GetCurrentPanelName());
        Assert.Null(SceneObject.First<MovementPopupPanel>());
    }

    /// <summary>
    /// The opener's callback stays quiet at an ordinary tap. With isActionCombine set, the next tap
    /// reports its cell, and closing the combine panel clears the flag again.
    /// </summary>
    [Fact]
    public void While_motions_are_put_together_the_opener_hears_of_each()
    {
        List<Component> heard = [];
        var popups = UIPopupPanelManager.Instance;
        popups.PushPanel(ScreenName.ActionAssetPopupPanel, new ProduceAssetPanelData { successCallBack = heard.Add });
        Play("wait cells2\nwait 1\ntap cells2\nwait selectBorderImg");
        Assert.Empty(heard);

        popups.isActionCombine = true;
        Play("tap cells3");
        Until(() => heard.Count > 0);
        var cell = Assert.IsType<ProduceSecondCell>(Assert.Single(heard));
        // The reported cell is already coloured as selected.
        Assert.Equal(cell.selectColor, cell.text.Color);

        Play("tap combineButton\nwait ActionCombinePopupPanel\nwait 0.5");
        // Delegates are equal if they have the same target and method, so this shows that the
        // opener's callback was handed on to the combine panel.
        Assert.Equal(heard.Add,
            ((BasePopupPanel)popups.FindPanelWithPanelType(ScreenName.ActionCombinePopupPanel)!)._data.successCallBack);
        Play("key back\nwait gone ActionCombinePopupPanel\nwait cells2");
        Assert.False(popups.isActionCombine);
    }

    [Fact]
    public void A_music_box_may_jump_from_one_category_to_the_next()
    {
        Panels.PushPanel(ScreenName.ProduceMusicPanel);
        Play("wait musicCell\nwait 0.5");
        // The box of the open page lends its list templates to the one that is built by hand
        // below.
        var usual = Popups.InChildren<ProduceMusicBox>()!;
        var box = Show("UIPopupPanels/MusicAssetPopupPanel").InChildren<ProduceMusicBox>()!.Object
            .Add<ProduceMusicBoxController>();
        (box.listTemplate, box.localListTemplate) = (usual.listTemplate, usual.localListTemplate);
        box.SetCallback(_ => { }, _ => { }, () => { }, forMulti: false);
        box.SetData(3);
        Assert.True(box.ScrollTo(0));
        // Accepted right behind the first call and finished after two frames, so this box jumps.
        // The pager of the effect page refuses a second ScrollTo while it slides.
        Assert.True(box.ScrollTo(1));
        Frames(2);
        Assert.True(box.IsFinishScroll);
        Assert.Equal(1, box.currentDataIndex);
    }

    /// <summary>
    /// An unknown option is no error: the grid falls back to one that begins with Scenes and has 3
    /// categories instead of 4.
    /// </summary>
    [Theory]
    [InlineData("effect", "Effects", 4)]
    [InlineData("music", "Calm", 4)]
    [InlineData("nonsense", "Scenes", 3)]
    public void A_grid_shows_the_kind_that_it_is_opened_with(string option, string first, int categories)
    {
        Panels.PushPanel(ScreenName.ProduceAssetGridPanel, new ProduceAssetPanelData { currentOption = option });
        Play($"wait cells2\nwait 1\npicture grid-{option}");
        var strip = Panels.currentPanel!.InChildren<ProduceFirstScrollController>()!;
        // The count is asked for without a scroller, so the source must not use that argument.
        Assert.Equal(categories, strip.InChildren<ListScroller>()!.Source!.Count(null!));
        Assert.Equal(first, strip.InChildren<ProduceFirstCell>()!.text.Text);
    }

    [Fact]
    public void A_category_slides_in_and_shows_what_it_has()
    {
        // Ordered, so that each run takes the same picture.
        var portrait = Directory.GetFiles(Path.Combine(ContentFolders.Built, "host/pictures"), "*.jpg").Order().First();
        DataManager.Instance.userInfo!.avatar = HostPicture("portrait.jpg", File.ReadAllBytes(portrait), "image/jpeg");
        Panels.PushPanel(ScreenName.ProduceEffectPanel);
        Play("wait cells2\nwait 0.5\ntap text \"Filters\"");
        var pager = Popups.InChildren<ProduceSecondBoxController>()!;
        // The slide to Filters has just begun. Until it ends, ScrollTo is refused, and index 1 is
        // checked after the wait.
        Assert.False(pager.IsFinishScroll);
        Assert.False(pager.ScrollTo(0));
        Play("wait 1\npicture chooser-filters\ntap cells3\nwait selectBorderImg");
        Assert.Equal(1, pager.currentDataIndex);

        Play("key back");
        Until(() => Panels.GetCurrentPanelName() == ScreenName.SettingChangePanel && !Panels.PanelChanging);
        // Thumbnails may be let go later than the page, so this waits until none is held.
        Until(() => !Held.Any(name => name.Contains("_thumbnail")));
    }

    [Fact]
    public void A_filter_colours_a_picture_by_its_table()
    {
        // It swaps red and blue, and has two steps for each colour.
        byte[] table = new byte[4 * 2 * 4];
        // Eight entries of four bytes, in two rows of four. Bit 0 of the index is red, bit 1 blue,
        // and bit 2 green turned round, so the first row has full green. Entry 1, with red 1, blue
        // 0 and green 1, stores 0, 255, 255: the red has moved to the place of blue.
        for (var i = 0; i < 8; i++)
        {
            var (red, blue, green) = (i & 1, i >> 1 & 1, 1 - (i >> 2));
            byte[] colour = [(byte)(blue * 255), (byte)(green * 255), (byte)(red * 255), 255];
            colour.CopyTo(table, i * 4);
        }

        // 200 and 30 change places although the table knows just 0 and 255, so values between the
        // steps are interpolated. The 9, the alpha, is left alone.
        Assert.Equal([30, 120, 200, 9], ColourTable.Apply([200, 120, 30, 9], table, 2, 1));
        // Half strength meets in the middle: (200 + 30) / 2 = 115 for red and blue, while green
        // stays at 120.
        Assert.Equal([115, 120, 115, 9], ColourTable.Apply([200, 120, 30, 9], table, 2, 0.5f));
    }

    [Fact]
    public void Music_plays_from_the_grid_too()
    {
        Panels.PushPanel(ScreenName.ProduceAssetGridPanel, new ProduceAssetPanelData { currentOption = "music" });
        Play("wait cells2\nwait 0.5\ntap cells2\nwait selectBorderImg");
        Assert.EndsWith(".ogg", ProduceAudioManager.Instance.TempMusic);
        Play("tap text \"My files\"\nwait emptyInfo\nkey back");
    }

    [Fact]
    public void A_piece_from_the_music_box_is_tried_and_taken()
    {
        Panels.PushPanel(ScreenName.ProduceMusicPanel);
        Play("wait musicCell\nwait 0.5\ntap musicCell[2]\nwait useMusicButton\nwait 1\npicture musicbox-plays");
        var music = ProduceAudioManager.Instance;
        // The piece plays, but it counts as taken only after useMusicButton, which also closes the
        // page.
        Assert.Equal("", music.playedMusicName);
        Play("tap useMusicButton");
        Until(() => Panels.GetCurrentPanelName() == ScreenName.SettingChangePanel && !Panels.PanelChanging);
        Assert.NotEqual("", music.playedMusicName);

        Panels.PushPanel(ScreenName.ProduceMusicPanel);
        // The page opens again with the taken piece and a cancel button. Dropping it there must
        // empty the name, also after a look at the local files.
        Play("wait cancel\npicture musicbox-chosen\ntap cancel\nwait gone usingMusic\ntap text \"My files\"\nwait 1");
        Play("picture musicbox-local\nkey back");
        Assert.Equal("", music.playedMusicName);
    }
}
