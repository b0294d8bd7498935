namespace Lumo.Unbuilt;

/// <summary>The user's team, which rooms do not form yet.</summary>
static class Rooms
{
    /// <summary>For `TeamManager.teamId`.</summary>
    public static long TeamId => -1;
}
