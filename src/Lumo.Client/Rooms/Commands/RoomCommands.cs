namespace Lumo.App.Command;

/// <summary>The steps of a room.</summary>
static class RoomCommands
{
    public static LumoCommand[] All() =>
    [
        new Command_ProduceType("produce_type", 1),
        new Command_ToNextRoomStep("room_step_next", 1),
        new Command_ToLastRoomStep("room_step_last", 1)
    ];
}
