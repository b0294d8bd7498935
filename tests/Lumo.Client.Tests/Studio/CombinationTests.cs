/*
 * Plays the whole life of a motion combination through the real interface: add, trim, reorder,
 * save, replay, film, restart, rename and delete. Tap scripts drive the app and wait for named
 * objects, while the assertions read the timeline clips and the avatar's controller directly. The
 * steps build on one another, so changing one affects those after it.
 */
using Lumo.App;
using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.App.Produce;
using Lumo.Character;
using Lumo.Server;

namespace Lumo.Client.Tests;

/// <summary>A user puts motions in a row, saves them, and films what comes of it.</summary>
public class CombinationTests : AppTest
{
    public CombinationTests() : base(graphics: true)
    {
        HaveSignedIn();
        Settings.Set("region", "oversea");
    }

    /// <summary>
    /// Looked up on each use, so that checks after the restart read the controller that is current
    /// then.
    /// </summary>
    static CharacterAnimationController Avatar => CharacterManager.Instance.GetController()!.animationController!;

    static TimelinePanel Timeline => Popup<ActionTimelinePopupPanel>().timelinePanel;

    static T Popup<T>() where T : BasePopupPanel => (T)UIPopupPanelManager.Instance.FindPanelWithPanelType(typeof(T).Name)!;

    void ToList()
    {
        StartApp();
        Reach("MainPanel");
        Play("tap makePhotoButton\nwait ProduceSinglePanel\ntap actionButton\nwait cell2\ntap combineButton\nwait ActionCombinePopupPanel");
    }

    [Theory]
    [InlineData("en")]
    [InlineData("zh")]
    public void A_combination_is_made_filmed_and_there_after_a_restart(string language)
    {
        // Must be set before the app starts. The language is also part of the picture names, which
        // keeps the pictures of the two runs apart.
        Settings.Set("language", language);
        ToList();
        Play($"wait initAddBtn\npicture combo-{language}-1-none\ntap initAddBtn\nwait ActionTimelinePopupPanel\nwait cell3\nwait 0.5");
        Play($"picture combo-{language}-2-empty\ntap cell1\nwait btnAdd\nwait 0.5\npicture combo-{language}-3-tried\ntap btnAdd\nwait ActionCell");
        Play("tap cell3\nwait btnAdd\ntap btnAdd\nwait ActionCell[2]\ntap cell4\nwait btnAdd\ntap btnAdd\nwait ActionCell[3]\nwait 0.4");
        Play($"picture combo-{language}-4-three\ntap ActionCell[2]\nwait btnRemove\nwait 0.4\npicture combo-{language}-5-selected");
        // Held in variables because the clips change places below and are needed again after the
        // timeline has closed.
        var (first, second) = (Timeline.Clips[0], Timeline.Clips[1]);
        var whole = second.Width;
        Play("drag m_HighHandleRect by -140 0\nwait 0.3");
        // The handle is dragged by 140, and a loss of more than 100 is enough, which leaves room
        // for differences between drag distance and width.
        Assert.True(second.Width < whole - 100, $"{second.Width} of {whole}");
        Play($"picture combo-{language}-6-trimmed\ntap btnForwardMove\nwait 0.2");
        Assert.Equal([second, first], Timeline.Clips.Take(2));
        Play($"tap btnCloseTools\nwait gone btnRemove\ntap btnControlState\nwait 0.5\ntap btnPlayer\nwait 0.8\npicture combo-{language}-7-plays");
        Assert.True(Timeline.Playhead > 60);

        // The name contains a tag on purpose: the list must show it as typed, both now and after
        // the restart.
        Play($"tap btnSave\nwait PopupDialog2ButtonsWithInput\nwait 0.4\npicture combo-{language}-8-name\ntap iptContent\ntype \"My <b>dance\"\ntap button2");
        Play($"wait gone ActionTimelinePopupPanel\nwait m_btnPlayCropAnimatiom\nwait 0.5\ntap m_btnPlayCropAnimatiom\nwait 0.8\npicture combo-{language}-9-list");
        Assert.True(Avatar.IsAnimationCrop);
        Play("key back\nwait gone ActionCombinePopupPanel\ntap MotionPanel/backButton\nwait gone MotionPanel\nwait 1");
        // The combination must keep playing when the panels close, and also through filming and
        // the preview. It ends on the return to the main panel.
        Assert.True(Avatar.IsAnimationCrop);
        Play($"picture combo-{language}-a-stage\ntap doProduceButton\nwait pauseButton\nwait 1\npicture combo-{language}-b-film\ntap pauseButton\nwait ProducePreviewPanel");
        Assert.True(Avatar.IsAnimationCrop);
        Play("wait 1\ntap exitButton\nwait ProduceSinglePanel\ntap exitButton\nwait MainPanel");
        Assert.False(Avatar.IsAnimationCrop);

        Restart();
        ToList();
        Play($"wait text \"My <b>dance\"\nwait 0.5\npicture combo-{language}-c-restart\ntap m_btnPlayCropAnimatiom\nwait 0.5");
        // The second clip was moved to the front before saving, so its trimmed time is expected in
        // entry 0.
        Assert.Equal(second.Trimmed.m_cropClipRemainTime, Avatar.Combination!.Entries[0].m_cropClipRemainTime);
        Play($"tap m_btnSet\nwait btnReName\nwait 0.3\npicture combo-{language}-d-set\ntap btnReName\nwait iptContent\ntap iptContent\ntype Waltz\ntap button2");
        Play("wait text \"Waltz\"\nwait gone ActionSetCropClipPopupPanel\ntap m_btnSet\ntap btnDelete\nwait PopupDialog2Buttons\ntap button2\nwait initAddBtn");
        // The combination was playing when it was deleted, so deleting must also stop it on the
        // avatar.
        Assert.False(Avatar.IsAnimationCrop);
    }
}
