namespace Lumo.App.Command;

/// <summary>The shared world.</summary>
static class WorldCommands
{
    public static LumoCommand[] All() =>
    [
        new Command_GetMapInfo("room", 0),
        new Command_SetWorldChannel("channel", 1),
        new DoCommand("docommand", 1)
    ];
}
