using Lumo.App.UI;

namespace Lumo.Client.Tests;

public class PopupStackTests : PanelTest
{
    [Fact]
    public void One_enters_at_a_time_and_its_title_bar_closes_only_itself()
    {
        Open("A B");
        foreach (var message in new[] { MessageManager.MSG_ON_POPPANEL_LOAD, MessageManager.MSG_ON_POPPANEL_UNLOAD })
            MessageManager.Instance.SubscribeMessage(message, (name, _, _) => Calls.Add(name));

        PushPopup("P");
        Assert.Null(PushPopup("Q"));
        ExpectLogged("Can't PushPanel because enterAnimationFinished is false");
        Settle();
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
            Break($"{call}.{call}");
            var popup = PushPopup(call);
            Settle();
            Play($"tap {call}/exitButton");
            Settle();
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
        if (fate == "destroyed while entering") EngineObject.Destroy(popup.Object);
        Settle();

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
        Assert.True(Popups.PushPanel("P"));
        Settle();
        Assert.True(old == null && Popups.FindPanelWithPanelType("P") != null);
        Assert.Single(Calls, "P.OnUnload");
    }

    [Fact]
    public void A_leaving_panel_takes_its_popup_along_the_child_first()
    {
        Open("A B");
        var parent = PushPopup("Parent");
        Settle();
        PushPopup("Child");
        Settle();
        (Panels.currentPanel!._subPopupPanel, parent.currentSubPanel, parent.finishExtiAnimation) =
            ("Parent", "Child", () => Calls.Add("finish"));
        Calls.Clear();

        Panels.PopPanel();
        Settle();
        Assert.Equal(["Child.Slide", "Child.OnUnload", "finish", "Parent.OnUnload", "B.OnUnload"],
            Calls.Where(call => call.EndsWith("Slide") || call.EndsWith("OnUnload") || call == "finish"));
        Assert.Equal(0, Popups.popupPanelRoot.Count);
    }
}
