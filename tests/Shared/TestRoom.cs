using Lumo.App;
using Lumo.App.Data;
using Lumo.App.Produce;

namespace Lumo.Client.Tests;

/// <summary>A room of any kind that only says that the user is in it.</summary>
sealed class TestRoom(RoomMode mode) : LumoRoom
{
    public override RoomMode Mode => mode;

    /// <summary>Why the user had to leave.</summary>
    public QuitReason? Left { get; private set; }

    /// <summary>Without entering it.</summary>
    public static TestRoom? Be(RoomMode? mode)
    {
        var room = mode is { } given ? new TestRoom(given) : null;
        RoomManager.Instance.rootRoom = room;
        return room;
    }

    public override void QuitRoom(QuitReason reason) => Left = reason;

    protected override void InitStep(bool backToThis, bool exitToThis)
    {
    }
}
