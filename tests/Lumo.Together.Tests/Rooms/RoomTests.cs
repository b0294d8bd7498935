using Lumo.App;
using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.App.Produce;

namespace Lumo.Client.Tests;

public class RoomTests : ClientTest
{
    bool _byWater;

    public RoomTests()
    {
        LoadDemo();
        Push(ScreenName.SettingChangePanel);
    }

    static UIPanelManager Panels => UIPanelManager.Instance;

    static RoomManager Rooms => RoomManager.Instance;

    [Fact]
    public void The_way_back_is_the_way_that_was_taken()
    {
        var room = new Walk(this);
        Assert.True(Enter(room));
        Reach(ScreenName.SettingPanel);
        _byWater = true;
        Next(room, ScreenName.UserGraphicSettingPanel);
        Next(room, ScreenName.DraftPanel);
        Back(room, ScreenName.UserGraphicSettingPanel);
        Back(room, ScreenName.SettingPanel);

        _byWater = false;
        Next(room, ScreenName.DraftPanel);
        Back(room, ScreenName.SettingPanel);
        Back(room, ScreenName.SettingChangePanel);
        Assert.Equal((false, false, ""), (Rooms.InRoom, room.IsActive, room.RoomStepMachine!.CurrentStateName));
    }

    [Fact]
    public void A_room_that_cannot_be_prepared_is_not_entered()
    {
        Assert.False(Enter(new Walk(this) { Prepares = false }));
        Assert.False(Rooms.InRoom);
        Assert.Equal(ScreenName.SettingChangePanel, Panels.GetCurrentPanelName());
    }

    [Fact]
    public void A_room_inside_another_gives_the_user_back()
    {
        var (outer, inner) = (new Walk(this), new Walk(this));
        Enter(outer);
        Reach(ScreenName.SettingPanel);
        Enter(inner);
        Until(() => inner.RoomStepMachine!.CurrentStateName != "");
        Assert.Equal((inner, false, true), (Rooms.ActiveRoom, outer.IsActive, inner.IsActive));

        Until(() => !Panels.PanelChanging);
        inner.RoomStepMachine!.ToLastStates("").Forget();
        Until(() => Rooms.ActiveRoom == outer);
        Assert.True(outer.IsActive);
    }

    [Fact]
    public void Two_requests_at_once_move_one_step()
    {
        var room = new Walk(this);
        Enter(room);
        Reach(ScreenName.SettingPanel);
        _byWater = true;
        room.RoomStepMachine!.ToNextStates(ScreenName.SettingPanel).Forget();
        Push(ScreenName.SettingChangePanel, refused: true);
        Reach(ScreenName.UserGraphicSettingPanel);
    }

    /// <summary>Whoever follows an invitation to another map has said already that the page there may go.</summary>
    [Fact]
    public void A_room_that_begins_again_leaves_no_page_open()
    {
        var room = new Walk(this);
        Enter(room);
        Reach(ScreenName.SettingPanel);
        Push(ScreenName.UserFeedbackPanel);
        ((UserFeedbackPanel)Panels.GetCurrentPanel()!).opinionInput.Text = "Half a";
        room.RoomStepMachine!.ReturnToDefault().Forget();
        Reach(ScreenName.SettingPanel);
    }

    /// <summary>The next screen was asked for after the room had ended, while another one still moved.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_room_that_has_ended_does_not_go_on(bool toExit)
    {
        var room = new Walk(this);
        Enter(room);
        Reach(ScreenName.SettingPanel);
        Assert.True(Panels.PushPanel(ScreenName.UserGraphicSettingPanel));
        var steps = room.RoomStepMachine!;
        if (toExit) steps.QuitStateMachineToExit();
        else steps.QuitStateMachineToEntrance();
        steps.ToNextStates("").Forget();
        Until(() => !Rooms.InRoom);
        Reach(ScreenName.SettingChangePanel);
    }

    static void Push(string panel, bool refused = false)
    {
        Assert.Equal(!refused, Panels.PushPanel(panel));
        Until(() => !Panels.PanelChanging);
    }

    static void Reach(string panel) => Until(() => Panels.GetCurrentPanelName() == panel && !Panels.PanelChanging);

    static bool Enter(LumoRoom room)
    {
        room.InitRoom(new() { backToThis = true, exitToThis = true });
        var entering = Rooms.EnterRoom(room);
        Until(() => entering.IsCompleted);
        return entering.Result;
    }

    static void Next(LumoRoom room, string panel)
    {
        room.RoomStepMachine!.ToNextStates("").Forget();
        Reach(panel);
    }

    static void Back(LumoRoom room, string panel)
    {
        room.RoomStepMachine!.ToLastStates("").Forget();
        Reach(panel);
    }

    /// <summary>From the settings to the drafts, directly or by way of another page.</summary>
    sealed class Walk(RoomTests test) : LumoRoom
    {
        public bool Prepares { get; init; } = true;

        public override RoomMode Mode => RoomMode.local;

        public override Task<bool> PrepareRoom(object? prepareData) => Task.FromResult(Prepares);

        protected override void InitStep(bool backToThis, bool exitToThis)
        {
            var steps = RoomStepMachine = new(new(backToThis, exitToThis), this);
            foreach (
                var panel in (string[])[ScreenName.SettingPanel, ScreenName.UserGraphicSettingPanel,
                ScreenName.DraftPanel])
                steps.RegisterState(new(panel), new DefaultStage());
            steps.BindStates(ScreenName.SettingPanel, ScreenName.UserGraphicSettingPanel, ScreenName.SettingPanel,
                () => test._byWater);
            steps.BindStates(ScreenName.SettingPanel, ScreenName.DraftPanel, ScreenName.SettingPanel);
            steps.BindStates(ScreenName.UserGraphicSettingPanel, ScreenName.DraftPanel,
                ScreenName.UserGraphicSettingPanel);
        }
    }
}
