using Lumo.App.Command;

namespace Lumo.Client.Tests;

public class CommandBusTests : EngineTest
{
    readonly CommandManager _bus = new();

    public CommandBusTests()
    {
        foreach (var name in "room channel docommand asset_bg asset_filter character_speak room_step_last".Split(' '))
        {
            _bus.RegisterCommand(name, new Echo(name));
            _bus.RegisterCommand(name, new LumoCommand(name, 0));
        }
    }

    [Theory]
    [InlineData("room")]
    [InlineData("room\t", "")]
    [InlineData("room_step_last\tProduceMainPanel", ScreenName.ProduceMainPanel)]
    [InlineData("asset_filter\t\t{\"a\":\"\\t\"}", "", "{\"a\":\"\\t\"}")]
    [InlineData("room\t a b \n\t\"c\"", " a b \n", "\"c\"")]
    public void Only_tabs_separate_and_empty_pieces_count(string line, params string[] arguments) =>
        Assert.Equal(arguments, Finish(_bus.CommandParser(line)).resultData);

    [Theory]
    [InlineData("")]
    [InlineData("Asset_bg\t1")]
    [InlineData("room ")]
    [InlineData("\troom")]
    public void Unknown_names_fail(string line)
    {
        Assert.Equal(-1, Finish(_bus.CommandParser(line)).resultCode);
        ExpectLogged("command parse failed");
    }

    [Fact]
    public void Separate_arguments_are_passed_as_a_copy_and_errors_travel_in_the_task()
    {
        string[] arguments = ["a\tb"];
        var passed = Finish(_bus.CommandParser("room", arguments)).resultData;
        Assert.Equal(arguments, passed);
        Assert.NotSame(arguments, passed);
        Assert.True(_bus.CommandParser(null!).IsFaulted && _bus.CommandParser("room", null!).IsFaulted);
        Assert.True(_bus.CommandParser("room\tthrow").IsFaulted);
    }

    [Theory]
    [InlineData("asset_bg\t{}\tSilent", -1)]
    [InlineData("asset_bg\t{}\tSilent", 1, true)]
    [InlineData("asset_bg\t5000000007", -1)]
    [InlineData("room_step_last\t5000000007", -1, true)]
    [InlineData("character_speak\t5000000007\thello", 1)]
    [InlineData("character_speak\t +5000000007\thello", 1)]
    [InlineData("character_speak\t5000000008\thello", -1)]
    [InlineData("character_speak\t705032711\thello", -1)]
    [InlineData("character_speak\t\t5000000007", -1)]
    [InlineData("character_speak", -1)]
    [InlineData("room_step_last\t5000000007", -1)]
    [InlineData("channel\t5000000007", -1)]
    [InlineData("docommand\tasset_bg\t-startinterelement\t1", -1)]
    [InlineData("asset_filter\t{}", -1)]
    [InlineData("", -1)]
    public void Players_run_only_what_players_send_and_only_about_themselves(string line, int code, bool leads = false)
    {
        Assert.Equal(code, Finish(_bus.CommandParserFromPlayer(5_000_000_007, line, leads)).resultCode);
        Assert.Equal(code == -1, Logged.Any(text => text.StartsWith("Refused the command")));
    }

    sealed class Echo(string name) : LumoCommand(name, 0)
    {
        public override Task<LumoCommandResult> RunCommand(string[] arguments) =>
            arguments is ["throw"]
                ? throw new InvalidOperationException()
                : Task.FromResult(new LumoCommandResult(1, arguments));
    }
}
