/*
 * Checks the panel stack from outside: lifecycle order, positions, refused calls, unwinding, the
 * back key and two real panels. Most tests build a stack with Open, which settles each push and
 * then forgets the recorded calls, so that TakeCalls and Calls show only what the test itself sets
 * off. Define registers a further panel without pushing it, which lets a test watch that push in
 * progress. Settle then lets transitions run out before the stack is compared, bottom panel first.
 */
using Lumo.App.Panel;
using Orvin.Framework.Localization;

namespace Lumo.Client.Tests;

public class PanelStackTests : PanelTest
{
    static readonly string[] Lifecycle =
    [
        "OnLoad", "OnBeforeEnter", "StartEnterAnimation", "OnEnter",
        "OnBeforeExit", "MandatoryExit", "StartExitAnimation", "OnExit", "OnUnload"
    ];

    /// <summary>
    /// In each row the new panel loads before the covered one leaves, and on the way back it
    /// unloads last. StartEnterAnimation and StartExitAnimation appear only for "Stage", which
    /// animates itself. The rows differ in the overlap: B gets OnBeforeEnter before A.OnExit, while
    /// Stage waits until A.OnExit is done.
    /// </summary>
    [Theory]
    [InlineData("A", "B",
        "B.OnLoad A.OnBeforeExit A.MandatoryExit B.OnBeforeEnter A.OnExit B.OnEnter",
        "A.OnBeforeEnter B.OnBeforeExit B.MandatoryExit A.OnEnter B.OnExit B.OnUnload")]
    [InlineData("A", "Stage",
        "Stage.OnLoad A.OnBeforeExit A.MandatoryExit A.OnExit "
        + "Stage.OnBeforeEnter Stage.StartEnterAnimation Stage.OnEnter",
        "A.OnBeforeEnter Stage.OnBeforeExit Stage.MandatoryExit Stage.StartExitAnimation "
        + "Stage.OnExit A.OnEnter Stage.OnUnload")]
    [InlineData("Stage", "B",
        "B.OnLoad Stage.OnBeforeExit Stage.MandatoryExit Stage.StartExitAnimation "
        + "B.OnBeforeEnter Stage.OnExit B.OnEnter",
        "B.OnBeforeExit B.MandatoryExit B.OnExit Stage.OnBeforeEnter "
        + "Stage.StartEnterAnimation Stage.OnEnter B.OnUnload")]
    [InlineData("Still", "Up",
        "Up.OnLoad Still.OnBeforeExit Still.MandatoryExit Still.OnExit Up.OnBeforeEnter Up.OnEnter",
        "Still.OnBeforeEnter Still.OnEnter Up.OnBeforeExit Up.MandatoryExit Up.OnExit Up.OnUnload")]
    public void Push_and_back_button_run_the_lifecycle_in_order(string below, string top, string push, string pop)
    {
        Open(below);
        Define(top);
        Panels.PushPanel(top);
        Settle();
        Assert.Equal(push, TakeCalls());
        // The covered panel stays in the stack but is switched off.
        Assert.False(Panels.Panels[0].Object.Active);

        var closed = Panels.currentPanel;
        Play($"tap {top}/exitButton");
        Settle();
        Assert.Equal(pop, TakeCalls());
        // The local still holds its reference, so the check has to go through the == operator,
        // which reports a destroyed object as null. Assert.Null would look at the reference alone.
        Assert.True(closed == null);
        Assert.Equal((below, Vector2.Zero), (Panels.GetCurrentPanelName(), Panels.currentPanel!.Rect.AnchoredPosition));
    }

    /// <summary>
    /// The offsets are fractions of the screen: A under B rests at -0.5 * 1080 = -540, and under
    /// Stage a full width away at -1080. Up moves only for Stage, and then down by a full height.
    /// </summary>
    [Theory]
    [InlineData("A", "B", -0.5f, 0)]
    [InlineData("A", "Stage", -1, 0)]
    [InlineData("Up", "B", 0, 0)]
    [InlineData("Up", "Stage", 0, -1)]
    public void The_covered_panel_makes_way(string below, string top, float widths, float heights)
    {
        Open($"{below} {top}");
        Assert.Equal(new Vector2(widths * 1080, heights * Screen.Height), Panels.Panels[0].Rect.AnchoredPosition);
    }

    [Fact]
    public void A_picture_of_the_covered_screen_stays_until_the_new_one_has_slid_over_it()
    {
        Open("Still");
        var ground = SceneObject.Find("PanelGround")!.InChildren<RawImage>(inactive: true)!;
        Define("Up");
        Panels.PushPanel("Up");
        // Two frames in, the covered panel is already off although the change still runs, so the
        // picture has to fill the ground behind the sliding panel.
        Frames(2);
        Assert.Equal((false, true), (Panels.Panels[0].Object.Active, Panels.PanelChanging));
        Assert.True(ground.Running && ground.Texture != null);
        Settle();
        Assert.Null(ground.Texture);
    }

    [Theory]
    [InlineData("A", "B")]
    [InlineData("A", "Stage")]
    [InlineData("Stage", "B")]
    [InlineData("Stage", "Stage2")]
    public void An_exception_in_any_call_leaves_the_stack_usable(string below, string top)
    {
        Open(below);
        Define(top);
        // Nine calls for each of two panels and CanPopPanel make 19 rounds on one stack. A round
        // whose call does not come up, such as A.OnLoad once A is open, is a plain push and pop.
        var calls = Lifecycle.SelectMany(call => new[] { $"{below}.{call}", $"{top}.{call}" });
        foreach (var call in calls.Append("CanPopPanel"))
        {
            // Leaves one broken call per round. The hook stays armed for both the push and the
            // pop.
            Hooks.Clear();
            Break(call);
            Assert.True(Panels.PushPanel(top), call);
            Settle();
            Play($"tap {top}/exitButton");
            Settle();
            // The call is in the tuple so that a failure shows which one broke the stack.
            Assert.Equal((call, below, false), (call, Stack, Panels.PanelChanging));
        }
    }

    [Fact]
    public void A_transition_refuses_pushes_pops_and_taps()
    {
        Open("A");
        Define("B");
        Panels.PushPanel("B");
        Advance(0.12);
        Picture("panel-sliding");
        // PushPanel reports the refusal by its result, PopPanel only through the log.
        Assert.False(Panels.PushPanel("A"));
        Panels.PopPanel();
        ExpectLogged("Can't PushPanel while another screen is on its way");
        ExpectLogged("Can't PopPanel while another screen is on its way");

        while (Panels.PanelChanging) Frames();
        // The first tap comes as soon as PanelChanging turns false and must still be ignored. The
        // second, a settled second later, pops B.
        var backButton = new Vector2(60, Screen.Height - 140);
        Input.Tap(backButton);
        Settle();
        Assert.Equal("A B", Stack);
        Input.Tap(backButton);
        Settle();
        Assert.Equal("A", Stack);
    }

    [Theory]
    [InlineData(0, "B")]
    [InlineData(1, "A")]
    public void A_panel_destroyed_in_mid_slide_does_not_hold_the_transition(int destroyed, string left)
    {
        Open("A");
        Define("B");
        Panels.PushPanel("B");
        Frames(3);
        // Index 0 is the covered A and index 1 the arriving B. Whichever survives must end at the
        // origin with a working button, and the stack must still take and release C.
        EngineObject.Destroy(Panels.Panels[destroyed].Object);
        Settle();
        Play($"wait {left}/exitButton");
        Assert.Equal(Vector2.Zero, Panels.currentPanel!.Rect.AnchoredPosition);
        Open("C");
        Play("tap C/exitButton");
        Settle();
        Assert.Equal(left, Stack);
    }

    [Fact]
    public void Unwinding_during_a_push_and_reporting_twice_harm_nothing()
    {
        Open("A Stage");
        Define("Stage2");
        var covered = Panels.currentPanel!;
        Panels.PushPanel("Stage2");
        // The covered panel also reports by itself 0.2 seconds after its exit animation starts, so
        // these two come early and extra. Stage2 must still enter only once.
        Panels.PanelFinishedAnimation(covered);
        Panels.PanelFinishedAnimation(covered);
        Settle();
        Assert.Single(Calls, "Stage2.OnBeforeEnter");

        Define("B");
        Panels.PushPanel("B");
        // Comes while B is still on its way in. Stage and Stage2 go from below it, so its back
        // button leads straight to A.
        Panels.RemovePanelsTo("A");
        Settle();
        Play("tap B/exitButton\nwait A/exitButton");
        Assert.Equal("A", Stack);
    }

    /// <summary>
    /// The top panel stays in each row. With X present, only B between X and C goes; without X the
    /// unwinding stops at MainPanel; with neither, C alone is left.
    /// </summary>
    [Theory]
    [InlineData("MainPanel A X B C", "MainPanel A X C")]
    [InlineData("MainPanel A B C", "MainPanel C")]
    [InlineData("A B C", "C")]
    public void Unwinding_stops_at_the_target_or_at_home(string before, string after)
    {
        Open(before);
        Panels.RemovePanelsTo("X", isResetHome: true);
        // Empty calls mean that the removed panels have recorded no lifecycle call by the time
        // RemovePanelsTo returns.
        Assert.Equal((after, ""), (Stack, TakeCalls()));
    }

    [Fact]
    public void Home_unloads_all_but_the_panel_it_covers_and_does_not_slide()
    {
        Open("A B C");
        Define(ScreenName.MainPanel);
        Panels.PushPanel(ScreenName.MainPanel);
        // Unloading runs from the top down and comes before the new panel loads. C is spared
        // because it is the one being covered.
        Assert.StartsWith("B.OnUnload A.OnUnload MainPanel.OnLoad", TakeCalls());
        // Read without settling, so a position of zero shows that there was no slide.
        Assert.Equal(("C MainPanel", Vector2.Zero), (Stack, Panels.currentPanel!.Rect.AnchoredPosition));
    }

    [Fact]
    public void The_stage_is_off_behind_a_full_screen()
    {
        var camera = SceneObject.Find("MainCamera")!;
        Open("Stage A");
        Assert.Equal((false, 60), (camera.Active, Clock.TargetFps));
        Panels.PopPanel();
        // Checked before settling: the camera has to be back while A is still leaving. The frame
        // rate is checked only once the change is over.
        Assert.True(camera.Active);
        Settle();
        Assert.Equal(30, Clock.TargetFps);
    }

    [Fact]
    public void The_back_key_pops_unless_the_panel_objects_and_twice_on_the_last_one_quits()
    {
        Open("A B");
        var (home, top) = (Panels.Panels[0], (ProbePanel)Panels.currentPanel!);
        // CheckExitApp needs a call per frame to see the second press, and the test supplies it
        // here.
        home.Add<EveryFrame>().call = home.CheckExitApp;
        new SceneObject("Keys").Add<EveryFrame>().call = () =>
        {
            if (Input.BackDown && !Loop.Quitting) Panels.OnBackKeyPressed();
        };
        // Each row holds disableBackKey, stays and the expected stack. The row that pops comes
        // last because it removes the panel the others work on.
        var cases = new[] { (true, false, "A B"), (false, true, "A B"), (false, false, "A") };
        foreach (var (disabled, stays, stack) in cases)
        {
            (top.disableBackKey, top.stays) = (disabled, stays);
            Play("key back");
            Settle();
            Assert.Equal((stack, false), (Stack, home.IsTiming));
        }

        Play("key back");
        Advance(2.6);
        // More than 2.6 seconds after the first press, this one starts a new countdown and does
        // not quit. The third press follows after about 1.5 seconds and does.
        Play("key back");
        Assert.Equal((true, false), (home.IsTiming, Loop.Quitting));
        Advance(1.5);
        Input.Press(Key.Escape);
        Frames();
        Assert.True(Loop.Quitting);
    }

    [Fact]
    public void The_back_key_leaves_the_stack_alone_while_a_dialog_is_open()
    {
        Open("A B");
        Assert.True(UIDialogManager.Instance.ShowDialogMessageBox("Title", "Text", "OK", null));
        Panels.OnBackKeyPressed();
        Assert.Equal("A B", Stack);
    }

    [Fact]
    public void A_missing_panel_or_popup_tells_the_user_and_changes_nothing()
    {
        Open("A B");
        Assert.False(Panels.PushPanel("NoSuchPanel"));
        ExpectLogged("Panel not found: NoSuchPanel");
        Play("wait text \"This is not available yet\"\npicture not-available");

        var restored = false;
        // The popup never opens, yet the caller's onExit must run, so that what it changed for the
        // popup is put back.
        Assert.False(Popups.PushPanel("NoSuchPopup", new ProduceAssetPanelData { onExit = () => restored = true }));
        // The tap shows that the failed popup left nothing in the way of the page.
        Play("tap B/exitButton");
        Settle();
        Assert.Equal(("A", true, true), (Stack, restored, Popups.EnterAnimationFinished));
    }

    [Theory]
    [InlineData(LanguageCode.English, "Shadows", "Off,Soft,Sharp")]
    [InlineData(LanguageCode.ChineseSimplified, "阴影", "关闭,柔和,清晰")]
    public void A_setting_reports_the_tapped_choice_and_closes(LanguageCode language, string title, string choices)
    {
        LocalizationManager.Instance.SetLanguage(language);
        Open("A");
        var (chosen, names) = (new List<int>(), choices.Split(','));
        var data = new SettingChangePanel.SettingChangePanelData
        {
            title = title,
            settingDisplayNames = [.. names],
            currentSelection = 1,
            callback = chosen.Add
        };
        Panels.PushPanel(ScreenName.SettingChangePanel, data);
        Settle();
        Picture($"setting-{language}");
        // currentSelection is 1, so only the second icon is on. The tap on names[2] then reports
        // index 2.
        Assert.Equal(
            [false, true, false],
            FieldBinder.All<SettingChangeCell>(Panels.currentPanel!).Select(cell => cell.selectedIcon.Object.Active));
        Assert.Equal(-84, Panels.currentPanel!.frontLayouts.Single().Rect.OffsetMax.Y);
        Play($"tap text {names[2]}\nwait gone SettingChangePanel");

        // Data of the wrong type is logged, and the panel must still open and close. No further
        // choice may arrive, so chosen stays at [2].
        Panels.PushPanel(ScreenName.SettingChangePanel, "something else");
        Play("tap SettingChangePanel/exitButton\nwait gone SettingChangePanel");
        ExpectLogged("SettingChangePanel data is incorrect");
        Assert.Equal([2], chosen);
    }

    [Fact]
    public void The_alert_box_reports_its_text_and_may_ask_again()
    {
        Open("A");
        var answers = new List<string>();
        Panels.AlertMessageBox("Switch account", "User number", "Switch", "Cancel", text =>
        {
            answers.Add(text);
            // Opened from inside the first box's callback, so closing the first must not take the
            // second with it. Here only the cancel callback is given, and without an input field
            // it reports an empty text.
            Panels.AlertMessageBox("切换账号", "确定要切换吗？", "切换", "取消", null, answers.Add);
        }, null, canInput: true);
        Play("tap message\ntype 42\npicture alert-en\ntap trueButton");
        Play("picture alert-zh\ntap falseButton\nwait gone AlertMessageBox");
        Assert.Equal(["42", ""], answers);
    }

    /// <summary>
    /// Lets a test run code in each frame of the engine loop.
    /// </summary>
    public class EveryFrame : Component
    {
        public Action? call;

        protected override void OnFrame() => call?.Invoke();
    }
}
