namespace Lumo.App.Data;

public enum RoomMode { local, multiple_match, multiple_friend, world }

/// <summary>The room that the user is in, as far as code below the rooms has to know it.</summary>
public static class UserRoom
{
    /// <summary>Answered by the rooms: the kind of the active one; none outside a room.</summary>
    public static Func<RoomMode?> Ask { private get; set; } = static () => null;

    public static bool IsAny => Ask() != null;

    public static bool IsWorld => Ask() == RoomMode.world;
}
