using Lumo.App;
using Lumo.App.CreatePanel;
using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.App.Produce;
using Lumo.Character;
using Lumo.Server;

namespace Lumo.Client.Tests;

/// <summary>A user puts motions in a row, saves them, and films what comes of it.</summary>
public class CombinationTests : AppTest
{
    public CombinationTests()
    {
        HaveSignedIn();
        Settings.Set("region", "oversea");
    }

    static CharacterAnimationController Avatar => CharacterManager.Instance.GetController()!.animationController!;

    static TimelinePanel Timeline => Popup<ActionTimelinePopupPanel>().timelinePanel;

    static T Popup<T>() where T : BasePopupPanel => (T)UIPopupPanelManager.Instance.FindPanelWithPanelType(typeof(T).Name)!;

    void ToList()
    {
        StartApp();
        Reach(ScreenName.MainPanel);
        Play("tap makePhotoButton\nwait ProduceSinglePanel\ntap actionButton\nwait cell2\ntap combineButton\nwait ActionCombinePopupPanel");
    }

    [Theory]
    [InlineData("en")]
    [InlineData("zh")]
    public void A_combination_is_made_filmed_and_there_after_a_restart(string language)
    {
        Settings.Set("language", language);
        ToList();
        Play($"wait initAddBtn\npicture combo-{language}-1-none\ntap initAddBtn\nwait ActionTimelinePopupPanel\nwait cell3\nwait 0.5");
        Play($"picture combo-{language}-2-empty\ntap cell1\nwait btnAdd\nwait 0.5\npicture combo-{language}-3-tried\ntap btnAdd\nwait ActionCell");
        Play("tap cell3\nwait btnAdd\ntap btnAdd\nwait ActionCell[2]\ntap cell4\nwait btnAdd\ntap btnAdd\nwait ActionCell[3]\nwait 0.4");
        Play($"picture combo-{language}-4-three\ntap ActionCell[2]\nwait btnRemove\nwait 0.4\npicture combo-{language}-5-selected");
        var (first, second) = (Timeline.Clips[0], Timeline.Clips[1]);
        var whole = second.Width;
        Play("drag m_HighHandleRect by -140 0\nwait 0.3");
        Assert.True(second.Width < whole - 100, $"{second.Width} of {whole}");
        Assert.All(Timeline.Clips, clip => Assert.Equal(clip.Width, clip.Rect.Area.Width, 0.5f));
        Play($"picture combo-{language}-6-trimmed\ntap btnForwardMove\nwait 0.2");
        Assert.Equal([second, first], Timeline.Clips.Take(2));
        Play($"tap btnCloseTools\nwait gone btnRemove\ntap btnControlState\nwait 0.5\ntap btnPlayer\nwait 0.8\npicture combo-{language}-7-plays");
        Assert.True(Timeline.Playhead > 60);

        Play($"tap btnSave\nwait PopupDialog2ButtonsWithInput\nwait 0.4\npicture combo-{language}-8-name\ntap iptContent\ntype \"My dance\"\ntap button2");
        Play($"wait gone ActionTimelinePopupPanel\nwait m_btnPlayCropAnimatiom\nwait 0.5\ntap m_btnPlayCropAnimatiom");
        Until(() => Avatar.IsAnimationCrop);
        Play($"wait 0.8\npicture combo-{language}-9-list");
        Play("key back\nwait gone ActionCombinePopupPanel\ntap MotionPanel/backButton\nwait gone MotionPanel\nwait 1");
        Assert.True(Avatar.IsAnimationCrop);
        Play($"picture combo-{language}-a-stage\ntap doProduceButton\nwait pauseButton\nwait 1\npicture combo-{language}-b-film\ntap pauseButton\nwait ProducePreviewPanel");
        Assert.True(Avatar.IsAnimationCrop);
        Play("wait 1\ntap exitButton\nwait ProduceSinglePanel\ntap exitButton\nwait MainPanel");
        Until(() => !Avatar.IsAnimationCrop);

        Restart();
        Settings.Set("region", "oversea");
        Settings.Set("language", language);
        ToList();
        Play($"wait text \"My dance\"\nwait 0.5\npicture combo-{language}-c-restart\ntap m_btnPlayCropAnimatiom");
        Until(() => Avatar.IsAnimationCrop);
        Assert.Equal(second.Trimmed.m_cropClipRemainTime, Avatar.Combination!.Entries[0].m_cropClipRemainTime);
        Play($"tap m_btnSet\nwait btnReName\nwait 0.3\npicture combo-{language}-d-set\ntap btnReName\nwait iptContent\ntap iptContent\ntype Waltz\ntap button2");
        Play($"wait text \"Waltz\"\nwait gone ActionSetCropClipPopupPanel\ntap m_btnSet\ntap btnDelete\nwait PopupDialog2ButtonsMultiContent\nwait 0.4\npicture combo-{language}-e-delete\ntap button2\nwait initAddBtn");
        Assert.False(Avatar.IsAnimationCrop);
    }

    [Fact]
    public void A_motion_bought_for_a_combination_is_no_longer_for_sale_in_the_list_below()
    {
        ToList();
        Play("key back\nwait gone ActionCombinePopupPanel\ntap toggle[2]\nwait unlockBadge\ntap combineButton\nwait ActionCombinePopupPanel");
        var below = FieldBinder.All<MotionCellFeature>(UIPanelManager.Instance.currentPanel!).First(cell => cell.unlockBadge.Active);
        Play("tap initAddBtn\nwait ActionTimelinePopupPanel\ntap ActionTimelinePopupPanel/toggle[2]\nwait ActionTimelinePopupPanel/unlockBadge");
        Play("tap ActionTimelinePopupPanel/cell2\nwait PopupDialog2ButtonsMultiContent\ntap button2\nwait btnAdd");
        Assert.False(below.unlockBadge.Active);
    }

    [Fact]
    public void Who_closes_the_window_while_a_combination_is_being_saved_leaves_when_it_is()
    {
        ToList();
        Play("tap initAddBtn\nwait ActionTimelinePopupPanel\nwait cell3\nwait 0.5\ntap cell1\nwait btnAdd\ntap btnAdd\nwait ActionCell");
        var saving = Server.Switches.Add(new("/motion/insert", Outcome.Hold));
        Play("tap btnSave\nwait iptContent\ntap button2");
        Until(() => Asked("/motion/insert") > 0);
        Loop.Close();
        Frames();
        saving.Dispose();
        Until(() => Loop.Quitting);
    }

    [Fact]
    public void Nothing_is_lost_on_a_bad_day()
    {
        Settings.Set("language", "en");
        StartApp();
        Reach(ScreenName.MainPanel);
        var old = new CropClipData { clipData = [Clip("act_wave"), Clip("act_gone")] };
        Assert.True(Finish(HttpManager.Instance.SaveCombineList("Old", JsonText.Write(old))).Ok);
        Play("tap makePhotoButton\nwait ProduceSinglePanel\ntap actionButton\nwait cell2\ntap combineButton");

        // One of its motions is no longer there.
        Play("tap m_btnPlayCropAnimatiom\nwait text \"Some motions in this combo didn't load\"");
        Until(() => Avatar.IsAnimationCrop);
        Assert.Equal("act_wave", Avatar.Combination!.Entries.Single().m_clipName);

        // Each motion is only tapped when the one before is in the row: a late one would bring the button back.
        Play("tap addButton\nwait ActionTimelinePopupPanel");
        for (var i = 1; i <= 16; i++) Play($"tap cell{i % 5 + 1}\nwait btnAdd\ntap btnAdd\nwait gone btnAdd");
        Play("wait text \"That's the most one combo can hold\"\ntap cell1\nwait 0.5\npicture combo-full");
        Assert.Equal((16, false), (Timeline.Clips.Count, Popup<ActionTimelinePopupPanel>().btnAdd.Object.ActiveInScene));

        Server.Switches.Add(new("/motion/insert", Outcome.Fail) { Times = 1 });
        Play("tap btnSave\nwait iptContent\ntap button2\nwait btnReturn");
        Assert.Equal(16, Timeline.Clips.Count);

        Play("key back\nwait PopupDialog3Buttons\nwait 0.4\npicture combo-leave\ntap button1\nwait btnReturn\nkey back\nwait PopupDialog3Buttons\ntap button3");
        Play("wait iptContent\ntap button2\nwait gone ActionTimelinePopupPanel\nwait text \"My combo 2\"");

        static ClipData Clip(string name) => new(0, name, 0, 3, 0, 1) { m_cropClipRemainTime = 1 };
    }
}
