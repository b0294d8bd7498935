namespace Lumo.Client.Tests;

public class ProduceStateTests : ClientTest
{
    [Fact]
    public void One_state_runs_and_begins_anew_when_it_is_named_again()
    {
        var calls = "";
        var machine = new SceneObject("panel").Add<ProduceStateMachine>();
        machine.RegisterState("Default", new());
        machine.RegisterState("Preview", new(() => calls += "<", () => calls += ".", () => calls += ">"));
        machine.RegisterState("Preview", new(() => calls += "second"));

        machine.ExChangeState("Preview");
        machine.ExChangeState("Preview");
        Assert.Equal("<><", calls);

        Frames(2);
        machine.ExChangeState("unknown");
        machine.ExChangeState("Default");
        Frames(2);
        Assert.Matches(@"^<><\.+>$", calls);
    }
}
