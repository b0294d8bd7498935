/*
 * Drives panels, popups, dialogs and masks through seeded random actions and checks that the
 * interface still answers afterwards. In the random test, Sabotage arms a hook on one lifecycle
 * call and Act does one thing to the interface, which may set off that hook or an earlier one.
 * After 40 such steps Recover clears the hooks, closes what is still open and asserts the end
 * state. The counters tell it how many loading dialogs to close and whether the questions asked
 * match the answers. Two smaller tests pin down which dialogs a mask may cover.
 */
using Lumo.App.Panel;

namespace Lumo.Client.Tests;

/// <summary>Whatever screens and callers do, in whatever order, the user gets the interface back.</summary>
public class NoLockTests : PanelTest
{
    static readonly string[] PanelNames = ["Side", "Up", "Still", "Stage", "StageTwo"];
    static readonly string[] PopupNames = ["Sheet", "Picker"];

    static readonly string[] Lifecycle =
    [
        "OnLoad", "OnBeforeEnter", "OnEnter", "OnBeforeExit", "MandatoryExit", "OnExit", "OnUnload",
        "StartEnterAnimation", "StartExitAnimation"
    ];

    Random _random = new(0);
    int _holds, _asked, _answered;

    static UIDialogManager Dialogs => UIDialogManager.Instance;

    static StandardDialog? FrontDialog
    {
        get
        {
            List<StandardDialog> open = [];
            SceneObject.Find("DialogRoot")!.AllInChildren(open);
            return open.LastOrDefault();
        }
    }

    /// <summary>LUMO_WALKS sets the number of walks.</summary>
    [Fact]
    public void Random_walks_with_throwing_and_meddling_screens_end_with_a_usable_interface()
    {
        // The text must match the messages thrown in Sabotage and Ask.
        AllowLogged("broken on purpose");
        foreach (var name in PanelNames) Define(name);
        // "Base" is not in PanelNames, so Sabotage never picks its calls.
        Open("Base");
        var walks = int.Parse(Environment.GetEnvironmentVariable("LUMO_WALKS") ?? "12");
        for (var seed = 0; seed < walks; seed++)
        {
            // The seed fixes the random choices of a walk, but the stack left by earlier walks
            // carries over, so a late walk replays only after the ones before it.
            _random = new(seed);
            for (var step = 0; step < 40; step++)
            {
                if (_random.Next(2) == 0) Sabotage();
                Act();
                // Gives 0 to 22 frames, and 0 in more than a third of the steps, so actions often
                // land in the same frame or in the middle of a transition.
                Frames(_random.Next(3) * _random.Next(12));
            }

            Recover();
        }
    }

    [Theory]
    [InlineData("loading")]
    [InlineData("assets")]
    [InlineData("reconnect")]
    public void A_mask_leaves_an_open_question_within_reach(string mask)
    {
        UIErrorManager.Instance.DownloadError("hair_01", _ => _answered++);
        if (mask == "loading") Dialogs.ShowLoadingDialog();
        else if (mask == "assets") Dialogs.ShowAssetLoadingDialog(null, "Changing the background");
        else Dialogs.ShowReconnectMask();

        Play("patience 2\ntap PopupDialogMessageBox/button1\nwait gone PopupDialogMessageBox");
        Assert.Equal(1, _answered);
    }

    [Fact]
    public void The_loading_dialog_covers_a_dialog_that_is_no_question()
    {
        Dialogs.ShowUpdateDialog("New", null, null);
        Dialogs.ShowLoadingDialog();
        // The reverse of the test above: the tap runs out of patience, and the error names the
        // dialog in the way.
        var failure = Assert.Throws<ScriptException>(() => Play("patience 1\ntap buttonOK"));
        Assert.Contains("DialogLoading", failure.Message);
    }

    T Any<T>(params T[] choices) => choices[_random.Next(choices.Length)];

    /// <summary>The next such call throws, or does something to the stacks in the middle of their work.</summary>
    void Sabotage()
    {
        var call = $"{Any([.. PanelNames, .. PopupNames])}.{Any(Lifecycle)}";
        var meddles = _random.Next(2) == 0;
        Hooks[call] = () =>
        {
            // Removed before it acts, so it fires once and an Act that reaches the same call again
            // does not recurse.
            Hooks.Remove(call);
            if (!meddles) throw new InvalidOperationException("broken on purpose");
            Act();
        };
    }

    /// <summary>
    /// Repeated entries are weights: 3 of 14 push a panel, 2 of 14 pop one. The two inner Any calls
    /// draw on each Act, even when another entry is chosen.
    /// </summary>
    void Act() => Any<Action>(
        () => Panels.PushPanel(Any(PanelNames)),
        () => Panels.PushPanel(Any(PanelNames)),
        () => Panels.PushPanel(Any(PanelNames)),
        Panels.PopPanel,
        Panels.PopPanel,
        Panels.OnBackKeyPressed,
        () => Panels.RemovePanelsTo(Any("Base", Any(PanelNames))),
        () => PushPopup(Any(PopupNames)),
        () => Popups.PopPanel(Any(PopupNames)),
        Ask,
        () => FrontDialog.OrNull()?.button1.Clicked.Invoke(),
        () => Hold(_holds == 0 || _random.Next(2) == 0),
        Any<Action>(() => Dialogs.ShowReconnectMask(), Dialogs.HideReconnectMask),
        Any<Action>(() => Dialogs.ShowAssetLoadingDialog(null, ""), Dialogs.CloseAssetLoadingDialog))();

    void Ask()
    {
        _asked++;
        Dialogs.ShowDialog2Buttons("", "Sure?", "No", "Yes", _ =>
        {
            // Counted before the throw, so a failing callback still counts as an answer.
            _answered++;
            if (_random.Next(3) == 0) throw new InvalidOperationException("broken on purpose");
        });
    }

    void Hold(bool take)
    {
        // Act takes a hold whenever the count is 0, so it does not go negative.
        _holds += take ? 1 : -1;
        if (take) Dialogs.ShowLoadingDialog();
        else Dialogs.CloseLoadingDialog();
    }

    /// <summary>
    /// The user answers what is asked, the work behind the masks ends, and then a page opens and closes.
    /// </summary>
    void Recover()
    {
        Hooks.Clear();
        Settle();
        // Questions are answered while masks may still be up. The rename gives the script a name
        // that fits only this dialog.
        while (FrontDialog.OrNull() is { } front)
        {
            front.Name = "Front";
            Play("tap Front/button1\nwait gone Front");
        }

        while (_holds > 0) Hold(false);
        // These two masks are not counted: one close each must do, however often they were shown.
        Dialogs.HideReconnectMask();
        Dialogs.CloseAssetLoadingDialog();
        foreach (var name in PopupNames) Popups.PopPanel(name);
        Settle();
        Assert.Equal(_asked, _answered);
        Assert.True(Popups.EnterAnimationFinished && !Dialogs.dialogPresent);
        Assert.True(Panels.currentPanel!.Object.Active);
        Assert.Equal(Vector2.Zero, Panels.currentPanel.Rect.AnchoredPosition);

        var before = Stack;
        Open("Last");
        Play("tap Last/exitButton");
        Settle();
        Assert.Equal(before, Stack);
        // A panel that left the stack must not leave its object under the root.
        Assert.Equal(Panels.Panels.Count, Panels.PanelRoot.Count);
    }
}
