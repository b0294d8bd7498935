namespace Lumo.Unbuilt;

/// <summary>What the own avatar already does with others in a world, as far as its motions must know.</summary>
static class HandsInWorld
{
    /// <summary>For `InteractionLimiter.Inspection` of the own avatar's interaction controller with `cable`.</summary>
    public static bool OwnAvatarRides => false;

    /// <summary>
    /// For the own avatar's interaction being a `multiple_action` or `add_friend_action` at `STARTPLAYACTION`.
    /// </summary>
    public static bool OwnAvatarActsWithOther => false;

    /// <summary>
    /// For `StatefulMultiManager.CheckInTeam`, with the first asset of the team's `actionItemSimplePb`.
    /// </summary>
    public static (ulong Id, ulong Leader, ulong MotionAsset)? TeamOf(long userId) => null;

    /// <summary>For the notice "leafCountChange" with a `LeafRewardChangeInfo` that has no rewards.</summary>
    public static void ShowLeaves(uint left) => Missing.Note($"leafCountChange({left})");
}
