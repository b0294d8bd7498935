namespace Lumo.Server.World;

/// <summary>From one friend to another, into a room of the world or into one where a few shoot together.</summary>
/// <param name="Room">Where in the world the inviter was; none for the other kind.</param>
/// <param name="CreationRoom">The name of the shooting room.</param>
/// <param name="At">When it was sent.</param>
internal sealed record Invitation(ulong Id, long From, long To, WorldRoom? Room, string CreationRoom, long At)
{
    /// <summary>It counts down until somebody answers.</summary>
    public bool IsAnswered { get; set; }
}
