/*
 * Drives the popup stack through whole lifetimes, above pages opened with Open. Tests push and pop
 * panels, send taps and back keys through Play, and call Settle so that animations finish before
 * the next step. Where a step has to fall inside an entrance or exit, Settle is left out on
 * purpose. The order of events is read from the shared Calls list, and faults or early pops are
 * put in through Break and Hooks.
 */
using Lumo.App.Panel;
using Lumo.App.UI;
using static Lumo.Client.Tests.PanelStackTests;

namespace Lumo.Client.Tests;

public class PopupStackTests : PanelTest
{
    static UIDialogManager Dialogs => UIDialogManager.Instance;

    [Fact]
    public void One_enters_at_a_time_and_its_title_bar_closes_only_itself()
    {
        Open("A B");
        // The two messages go into the same list as the panels' own calls, so the expected string
        // also fixes their order against each other.
        foreach (var message in new[] { MessageManager.MSG_ON_POPPANEL_LOAD, MessageManager.MSG_ON_POPPANEL_UNLOAD })
            MessageManager.Instance.SubscribeMessage(message, (name, _, _) => Calls.Add(name));

        PushPopup("P");
        // No Settle has run since P was pushed, so its entrance is unfinished and Q is refused.
        Assert.Null(PushPopup("Q"));
        ExpectLogged("Can't PushPanel because enterAnimationFinished is false");
        Settle();
        // P has entered by now, so this refusal can only come from the type being on the stack
        // already.
        Assert.False(Popups.PushPanel("P"));
        ExpectLogged("Can't PushPanel because P is already pushed");

        Play("tap P/exitButton\nwait gone P");
        Assert.Equal(
            "P.OnLoad OnPopPanelLoad P.OnBeforeEnter P.StartEnterAnimation P.OnEnter "
            + "P.OnBeforeExit P.StartExitAnimation P.Slide P.OnExit P.OnUnload OnPopPanelUnLoad", TakeCalls());
        Assert.Equal("A B", Stack);
    }

    [Fact]
    public void An_exception_in_any_call_leaves_the_popups_usable()
    {
        var calls = "OnLoad OnBeforeEnter StartEnterAnimation OnEnter OnBeforeExit StartExitAnimation OnExit OnUnload";
        foreach (var call in calls.Split(' '))
        {
            // The popup type bears the name of the call that throws, so each round breaks a
            // different panel and the name tells which round failed.
            Break($"{call}.{call}");
            var popup = PushPopup(call);
            Settle();
            Play($"tap {call}/exitButton");
            Settle();
            // The variable is never reassigned: a destroyed engine object compares equal to null.
            Assert.True(popup == null, call);
        }
    }

    [Theory]
    [InlineData("popped while loading")]
    [InlineData("popped while entering")]
    [InlineData("destroyed while entering")]
    public void A_popup_that_never_gets_to_report_its_entrance_blocks_nothing(string fate)
    {
        if (fate == "popped while loading") Hooks["P.OnLoad"] = () => Popups.PopPanel("P");
        var popup = PushPopup("P");
        if (fate == "popped while entering") Popups.PopPanel("P");
        // Destroying the object goes past PopPanel, so the manager is not told that the popup left
        // in mid-entrance.
        if (fate == "destroyed while entering") EngineObject.Destroy(popup.Object);
        Settle();

        // Without this the second P would pop itself while loading in the first case.
        Hooks.Clear();
        Assert.True(Popups.PushPanel("P"));
        Settle();
        Play("tap P/exitButton\nwait gone P");
    }

    [Fact]
    public void The_same_type_may_come_back_while_the_old_one_leaves()
    {
        var old = PushPopup("P");
        Settle();
        Popups.PopPanel("P");
        // No Settle comes between pop and push, so the old P is still on its way out.
        Assert.True(Popups.PushPanel("P"));
        Settle();
        Assert.True(old == null && Popups.FindPanelWithPanelType("P") != null);
        Assert.Single(Calls, "P.OnUnload");
    }

    [Fact]
    public void A_leaving_panel_takes_along_all_that_stands_over_it_a_child_first()
    {
        Open("A B");
        var parent = PushPopup("Parent");
        Settle();
        PushPopup("Child");
        Settle();
        PushPopup("Other");
        Settle();
        (parent.currentSubPanel, parent.finishExtiAnimation) = ("Child", () => Calls.Add("finish"));
        Panels.AlertMessageBox("Title", "", "Yes", "No", null, null);
        Dialogs.ShowNetErrorRetryDialog(() => false);
        Calls.Clear();

        Panels.PopPanel();
        Settle();
        // Other stands on top, yet Child goes first because Parent names it as its
        // currentSubPanel. Parent unloads after both, and B, the page that was popped, last.
        Assert.Equal(
            ["Child.Slide", "Other.Slide", "Child.OnUnload", "Other.OnUnload", "finish", "Parent.OnUnload", "B.OnUnload"],
            Calls.Where(call => call.EndsWith("Slide") || call.EndsWith("OnUnload") || call == "finish"));
        Assert.Equal(0, Popups.popupPanelRoot.Count);
        Play("wait gone AlertMessageBox\nwait gone NetErrorRetryDialog");
    }

    [Fact]
    public void The_back_key_closes_one_thing_at_a_time_from_the_top()
    {
        Open("A B");
        var home = Panels.Panels[0];
        home.Add<EveryFrame>().call = home.CheckExitApp;
        Panels.AlertMessageBox("Title", "", "Yes", "No", null, null);
        PushPopup("P");
        Settle();
        PushPopup("Q");
        Settle();
        Dialogs.ShowNetErrorRetryDialog(() => false);
        Dialogs.ShowDialogMessageBox("Title", "Text", "OK", null);

        string[] layers = ["AlertMessageBox", "P", "Q", "NetErrorRetryDialog", "PopupDialogMessageBox"];
        // The back key leaves the message box open: it is still there half a second later, and
        // only its button closes it.
        Play("key back\nwait 0.5\nwait PopupDialogMessageBox\ntap button1\nwait gone PopupDialogMessageBox");
        // Starts at 3, the retry dialog, as the message box is gone. Once layer 3 has closed,
        // exactly layers 0 to 2 must still show, above an untouched "A B".
        for (var top = layers.Length - 2; top >= 0; top--)
        {
            Play($"wait {layers[top]}\nkey back\nwait gone {layers[top]}");
            Settle();
            Assert.Equal((string.Join(' ', layers.Take(top)), "A B"), (string.Join(' ', layers.Where(IsShown)), Stack));
        }

        Play("key back");
        Settle();
        PushPopup("P");
        Settle();
        Play("key back\nwait gone P");
        // The key that closed P must not also have started the timing in home's exit check.
        Assert.Equal(("A", false), (Stack, home.IsTiming));

        // The ?. operator sees only real null references, so OrNull first turns a missing or
        // destroyed object into one.
        static bool IsShown(string name) => SceneObject.Find($"{name}(Clone)").OrNull()?.ActiveInScene == true;
    }

    [Fact]
    public void The_back_key_waits_for_what_loads_too_briefly_to_be_seen_and_ends_what_takes_longer()
    {
        Open("A B");
        foreach (var seconds in new[] { 0.1f, 5 })
        {
            PushPopup("P");
            Settle();
            var isWanted = true;
            Dialogs.WhileLoading(Load(seconds), null, () => isWanted = false).Forget();
            Panels.OnBackKeyPressed();
            Settle();
            // A load of 0.1 s stays wanted and the key closes P. One of 5 s is given up instead,
            // and P stays.
            Assert.Equal((seconds < 1, seconds < 1), (isWanted, Popups.FindPanelWithPanelType("P") == null));
        }

        static async Task<bool> Load(float seconds)
        {
            await Wait.Seconds(seconds);
            return true;
        }
    }
}
