/*
 * Tests single pickers and popups on a stage without walking through the whole app. Most tests
 * call Open, which pushes SettingChangePanel and then the picker and waits until its list has
 * loaded; they then play taps and keys and compare List and Marked with the stage or the data of
 * the cells. Server switches hold or fail requests to show what a picker does when nothing
 * arrives. List and Marked look at the current panel anew at each use, so they follow a change of
 * panel or tab.
 */
using Lumo.App;
using Lumo.App.Command;
using Lumo.App.CreatePanel;
using Lumo.App.Data;
using Lumo.App.Panel;

namespace Lumo.Client.Tests;

public class PickerTests : StageTest
{
    public PickerTests()
    {
        PutOwn();
        CommandManager.Instance.Init();
    }

    static UIPanelManager Panels => UIPanelManager.Instance;

    /// <summary>
    /// Valid only while the current panel is a picker whose controller exists; Open waits for that.
    /// </summary>
    static UIScrollView List => Panels.currentPanel!.InChildren<CreateCommonController>()!.Get<UIScrollView>()!;

    /// <summary>The framed ones of the list.</summary>
    static long[] Marked =>
    [
        .. FieldBinder.All<CreateCommonSmallCell>(List)
            .Where(cell => cell.Object.ActiveInScene && cell.selectedIcon.Object.Active).Select(cell => cell.data.id)
    ];

    [Fact]
    public void A_background_is_applied_at_a_calm_press_and_stays_marked()
    {
        Open(ScreenName.BackgroundPanel);
        Play("wait 1\npicture picker-background\nhold cell2 0.6");
        // A row of the list holds an array of entries, and cells count from 1, so cell2 is entry 1
        // of the first row.
        var second = ((CreateAMD_CommonData[])List.dataList[0].data!)[1];
        Until(() => Stage.LoadState != AssetLoadStates.loading
            && Stage.CurrentBackGround?.assetAddress == second.assetName);
        Play("wait selectedIcon\npicture picker-background-chosen\ntap toggle[2]");
        // Read straight after the tap on the other tab, before the wait for its list.
        Assert.Equal([second.id], Marked);
        Until(() => List.Name == "backgroundlist_picture" && List.dataList.Count > 0 && !List.loading);
        Play("wait 0.5\npicture picker-background-pictures\ntap toggle[1]\nwait 0.5");
        Assert.Equal("backgroundlist_scene", List.Name);
        Play("wait selectedIcon");

        // The program stutters between press and release.
        var place = ((CreateAMD_CommonData[])List.dataList[0].data!)[2].id;
        // Found by its id and not by its position, as the order of the cells in the scene need not
        // be that of the data.
        var third = FieldBinder.All<BackGroundCell>(Panels.currentPanel!).First(cell => cell.data?.id == place);
        Input.Tap(new(third.Node.Position.X, third.Node.Position.Y));
        // Two steps of 1.5 seconds make the press look long by the clock, although it was a plain
        // tap. It still has to choose.
        Loop.Step(1.5f);
        Loop.Step(1.5f);
        Until(() => Marked is [var marked] && marked == place);
    }

    [Fact]
    public void The_back_key_does_without_what_is_still_loading()
    {
        Open(ScreenName.BackgroundPanel);
        // Held requests never bring the background, so the dialog stays until the back key ends
        // the wait. The switch lasts for this block only.
        using (Server.Switches.Add(new("/linux/*", Lumo.Server.Outcome.Hold)))
        {
            Play("tap cell2\nwait DialogLoading\npicture picker-loading\nkey back\nwait gone DialogLoading");
            Until(() => Stage.LoadState != AssetLoadStates.loading);
            Assert.Equal(ScreenName.BackgroundPanel, Panels.GetCurrentPanelName());
            Assert.Empty(Marked);
            Assert.Null(Stage.CurrentBackGround);
        }

        // With the requests let through, the same cell loads. Now that nothing is loading, the
        // back key leaves the picker.
        Play("tap cell2\nwait selectedIcon\nkey back\nwait gone BackgroundPanel");
    }

    [Fact]
    public void A_picker_makes_way_for_the_angle_of_view_and_comes_back()
    {
        Open(ScreenName.ShotPanel);
        Play("wait 1\npicture picker-shot\ntap sightButton\nwait SightPopupPanel\npicture picker-sight");
        // The sheet is not closed but pushed down out of the way, so its place tells whether it
        // has made room.
        Assert.True(Bottom < -700);

        Play("key back\nwait gone SightPopupPanel\nwait 0.5");
        // The first back key closes only the popup; the picker is the current panel again with its
        // sheet back at 0.
        Assert.Equal((0, ScreenName.ShotPanel), (Bottom, Panels.GetCurrentPanelName()));
        Play("key back");
        Until(() => Panels.GetCurrentPanelName() == ScreenName.SettingChangePanel && !Panels.PanelChanging);
    }

    [Fact]
    public void The_back_key_closes_a_popup_of_a_popup_first()
    {
        Panels.PushPanel(ScreenName.SettingChangePanel);
        Until(() => !Panels.PanelChanging);
        var closed = false;
        // onExit shows which popup was closed: it must stay silent when the back key closes only
        // SightPopupPanel on top.
        var data = new ProduceAssetPanelData
        {
            currentOption = ScreenName.MatchShotPopPanel,
            onExit = () => closed = true
        };
        UIPopupPanelManager.Instance.PushPanel(ScreenName.MatchShotPopPanel, data);

        Play("wait toggle\ntap sightButton\nwait SightPopupPanel\nkey back\nwait gone SightPopupPanel\nwait 0.5");
        Assert.False(closed);
        Play("picture popup-shot\nkey back\nwait gone MatchShotPopPanel");
        Assert.True(closed);
        Assert.Equal(ScreenName.SettingChangePanel, Panels.GetCurrentPanelName());
    }

    [Fact]
    public void The_length_of_a_film_is_told_when_the_finger_is_lifted()
    {
        List<LumoProduceType> told = [];
        UIPopupPanelManager.Instance.PushPanel(
            ScreenName.MatchProduceTypePopupPanel, new MatchProduceTypePopupPanelData(told.Add));
        Play("wait MatchProduceTypePopupPanel\nwait 0.5\ntap advanceToggle\ndrag slider/handle by 300 0\nwait 0.2\npicture film-length");
        // Exactly three lengths are told. The drag passes over many values but adds just one, the
        // value at which the slider comes to rest.
        Assert.Equal([15, 30, SceneObject.First<MatchProduceTypePopupPanel>()!.slider.Value],
            told.Select(static choice => choice.produceDuration));
        Assert.InRange(told[^1].produceDuration, 35, 60);
    }

    [Fact]
    public void A_picker_without_tabs_or_entries_can_be_tried_again()
    {
        // Two failures cover the opening and the first retry, which answers with a toast. The
        // second retry gets through.
        Server.Switches.Add(new("/list/panel/creation/list/tabs", Lumo.Server.Outcome.Fail) { Times = 2 });
        Panels.PushPanel(ScreenName.SettingChangePanel);
        Until(() => !Panels.PanelChanging);
        Panels.PushPanel(ScreenName.EffectPanel);

        Play("wait tabsRetry\npicture picker-failed\ntap tabsRetry/retryButton\nwait toast\npicture picker-failed-again");
        // The toast has to be gone before the next part, or its wait for a toast would be met by
        // this old one.
        Play("tap tabsRetry/retryButton\nwait cell1\nwait gone tabsRetry\nwait gone toast");

        // So can a list that stays away for longer, which then says so.
        Server.Switches.Add(new("/list/panel/creation/AMD", Lumo.Server.Outcome.Fail) { Times = 2 });
        // The same count again: the tap on the tab and the first retry fail, the second retry
        // loads the list.
        Play("tap toggle[2]\nwait internetErrorInfo\ntap internetErrorInfo/retryButton\nwait toast\npicture picker-list-failed");
        Play("tap internetErrorInfo/retryButton\nwait gone internetErrorInfo\nwait cell1\nwait gone toast\npicture picker-filters");
        Assert.Equal("effectlist_lut", List.Name);
    }

    [Fact]
    public void A_colour_filter_shows_what_it_makes_of_the_user()
    {
        var portrait = Directory.GetFiles(Path.Combine(ContentFolders.Built, "host/pictures"), "*.jpg").Order().First();
        // The avatar is set before the picker opens, since the previews are made from it.
        DataManager.Instance.userInfo!.avatar = HostPicture("portrait.jpg", File.ReadAllBytes(portrait), "image/jpeg");
        Open(ScreenName.EffectPanel);
        Play("tap toggle[2]");
        Until(() => List.Name == "effectlist_lut" && List.dataList.Count > 0 && !List.loading);

        var cells = FieldBinder.All<CreateCommonSmallCell>(List).Where(cell => cell.data != null).ToList();
        // The icons get their pixels one by one, so all are awaited before they are compared.
        Until(() => cells.TrueForAll(cell => cell.icon.Texture.OrNull()?.Pixels != null));
        Play("wait 0.5\npicture picker-filters-own");
        Assert.DoesNotContain(cells, cell => cell.none.Active);
        // A texture shared by two cells would mean that a filter shows the same picture as
        // another.
        Assert.Equal(cells.Count, cells.DistinctBy(cell => cell.icon.Texture).Count());
    }

    [Fact]
    public void A_motion_that_is_locked_shows_the_currency()
    {
        Open(ScreenName.MotionPanel);
        Play("tap toggle[2]");
        Until(() => List.Name == "actionlist_dance" && List.dataList.Count > 0 && !List.loading);
        Play("wait unlockBadge\nwait 0.7\npicture picker-locked");
        var cells = FieldBinder.All<MotionCellFeature>(List).Where(cell => cell.data != null).ToList();
        // The wait for unlockBadge proves that a locked motion is listed, and this line that a
        // free one is. So the check below meets both cases.
        Assert.Contains(cells, cell => !cell.unlockBadge.Active);
        Assert.All(cells, cell => Assert.Equal(cell.unlockBadge.Active, ((MotionAsset)cell.data).Action.price > 0));
        Assert.All(cells.Where(cell => cell.unlockBadge.Active), cell => Assert.NotNull(cell.unlock_conditionIcon.Sprite));
    }

    [Fact]
    public void A_motion_about_which_the_server_cannot_be_asked_says_so()
    {
        Open(ScreenName.MotionPanel);
        using (Server.Switches.Add(new("/action/click", Lumo.Server.Outcome.Fail)))
            Play("tap cell1\nwait toast\npicture picker-motion-failed");
        // A motion that could not be asked about must not look chosen.
        Assert.Empty(Marked);
    }

    /// <summary>
    /// 0 while the sheet is up, far below zero while it makes way for a popup.
    /// </summary>
    static float Bottom => Panels.currentPanel!.InChildren<PickerSheet>()!.list_Panel.AnchoredPosition.Y;

    static void Open(string panel)
    {
        // Lies beneath the picker, so that the back key has a panel to return to.
        Panels.PushPanel(ScreenName.SettingChangePanel);
        Until(() => !Panels.PanelChanging);
        Panels.PushPanel(panel);
        Until(() => !Panels.PanelChanging);
        // The controller is looked for first, because List would fail on a panel that does not
        // have it yet.
        Until(() => Panels.currentPanel!.InChildren<CreateCommonController>() != null && List.dataList.Count > 0
            && !List.loading);
    }
}
