using Lumo.App;
using Lumo.App.Data;
using Lumo.App.Produce;

namespace Lumo.Client.Tests;

/// <summary>A room of any kind that only says that the user is in it.</summary>
sealed class TestRoom(RoomMode mode) : LumoRoom
{
    public override RoomMode Mode => mode;

    /// <summary>Without entering it.</summary>
    public static void Be(RoomMode? mode) =>
        RoomManager.Instance.rootRoom = mode is { } given ? new TestRoom(given) : null;

    protected override void InitStep(bool backToThis, bool exitToThis)
    {
    }
}
