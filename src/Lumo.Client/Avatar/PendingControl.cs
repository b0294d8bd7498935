namespace Lumo.Character;

/// <summary>
/// Calls from the registry into character control, which does not exist yet. Each goes when its class comes.
/// </summary>
static class PendingControl
{
    /// <summary>
    /// For `movementController.SetPosition` without interpolation, with the path-finding agent off meanwhile.
    /// </summary>
    public static void SetPosition(LumoCharaCon avatar, Vector3 position) => avatar.Node.Position = position;

    /// <summary>For `movementController.SetRotation` without interpolation.</summary>
    public static void SetRotation(LumoCharaCon avatar, Quaternion rotation) => avatar.Node.Rotation = rotation;

    /// <summary>
    /// For `WorldMode(false)`, `SetPositionAndRotation`, `SyncMovement(false)`, `StatefulMultiController.Reset`,
    /// `BackToDefault`, `ResetAll`, `NetLookAt(false)` and `StopWatching(false)`, in this order.
    /// </summary>
    public static void Reset(LumoCharaCon avatar) => avatar.Node.Place(Vector3.Zero, Quaternion.Identity);

    /// <summary>
    /// For the interaction controller's `Exit`, its receiver's `CancelInteraction(it, true)`, and its own.
    /// </summary>
    public static void EndInteraction(LumoCharaCon avatar) => _ = avatar;

    /// <summary>For the interaction controller's `UpdateSelfInteraction(false)`.</summary>
    public static void UpdateInteraction(LumoCharaCon avatar) => _ = avatar;

    /// <summary>For `movementController.SetMovementMultiplier`, which has a curve of the leg length.</summary>
    public static void SetMovementMultiplier(LumoCharaCon avatar, float legLength) => _ = (avatar, legLength);

    /// <summary>For `movementController.SetCapsuleDimensions`.</summary>
    public static void SetCapsuleDimensions(LumoCharaCon avatar, float radius, float height, float centre) =>
        _ = (avatar, radius, height, centre);

    /// <summary>For `animationController.IsDefaultAnimation`.</summary>
    public static bool IsDefaultAnimation(LumoCharaCon avatar) =>
        avatar.Get<Animator>().OrNull()?.IsIn("StationaryMovement") == true;

    /// <summary>For `CharacterBubbleManager.ClearAll`.</summary>
    public static void ClearBubbles(long userId) => _ = userId;

    /// <summary>For `CharacterBubbleManager.Init`.</summary>
    public static void InitBubbles()
    {
    }

    /// <summary>For emptying `PlayerLoadMediator.beLoadedPlayer`.</summary>
    public static void ForgetLoadingPlayers()
    {
    }
}
