namespace Lumo.App.Produce;

/// <summary>What has happened to a player; in brackets what comes with it.</summary>
public enum PlayerUpdateType
{
    add,
    leave,

    /// <summary>(MoveStatus)</summary>
    move,

    /// <summary>(MoveStatus) Led by the hand.</summary>
    statefulMove,

    /// <summary>(bool)</summary>
    actionLoop,
}
