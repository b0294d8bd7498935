namespace Lumo.App.Produce;

/// <summary>What a room is made from.</summary>
public class RoomData
{
    public byte maxPlayerLimit;
    public string roomName = "";

    /// <summary>Going back out of the room leads to the panel that opened it, and not home.</summary>
    public bool backToThis;

    /// <summary>The end of the room does.</summary>
    public bool exitToThis;
}
