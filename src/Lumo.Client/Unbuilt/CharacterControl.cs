using Lumo.App.Command;
using Lumo.Character;

namespace Lumo.Unbuilt;

/// <summary>Moving and animating avatars, what they do with each other, and their speech bubbles.</summary>
static class CharacterControl
{
    /// <summary>For `movementController.SetPosition` without interpolation, with the path-finding agent off.</summary>
    public static void SetPosition(LumoCharaCon avatar, Vector3 position) => avatar.Node.Position = position;

    /// <summary>For `movementController.SetRotation` without interpolation.</summary>
    public static void SetRotation(LumoCharaCon avatar, Quaternion rotation) => avatar.Node.Rotation = rotation;

    /// <summary>For `movementController.SetPosition` of that user's avatar, with interpolation.</summary>
    public static void PlaceAvatar(long userId, Vector3 position) =>
        Missing.Note("CharacterMovementController.SetPosition");

    /// <summary>
    /// For `WorldMode(false)`, `SetPositionAndRotation`, `SyncMovement(false)`, `StatefulMultiController.Reset`,
    /// `BackToDefault`, `ResetAll`, `NetLookAt(false)` and `StopWatching(false)`, in this order.
    /// </summary>
    public static void Reset(LumoCharaCon avatar) => avatar.Node.Place(Vector3.Zero, Quaternion.Identity);

    /// <summary>For `movementController.SetMovementMultiplier`, which has a curve of the leg length.</summary>
    public static void SetMovementMultiplier(LumoCharaCon avatar, float legLength)
    {
    }

    /// <summary>For `movementController.SetCapsuleDimensions`.</summary>
    public static void SetCapsuleDimensions(LumoCharaCon avatar, float radius, float height, float centre)
    {
    }

    /// <summary>For `movementController.ControlNetworkCharacter`, which succeeds also without an avatar.</summary>
    public static bool ControlNetworkCharacter(long userId, NetworkCharacterData placement) => Missing.Fail(
        "CharacterMovementController.ControlNetworkCharacter", userId, placement.Position.X, placement.MoveStatus);

    /// <summary>
    /// For `movementController.UpdateSelfieActions`, which fails only for a room player without an avatar.
    /// </summary>
    public static bool UpdateSelfieActions(long userId, CharacherSelfieInfo pose) =>
        Missing.Fail("CharacterMovementController.UpdateSelfieActions", userId, pose.rotation.W);

    /// <summary>For clearing `LumoPhysics.UsePhysics`.</summary>
    public static void SwitchPhysicsOff()
    {
    }

    /// <summary>
    /// For clearing `LumoPhysics.UsePhysics`; the answer restores it, and then each avatar's own flag.
    /// </summary>
    public static Action SuspendPhysics() => static () => { };

    /// <summary>For `animationController.IsDefaultAnimation`.</summary>
    public static bool IsDefaultAnimation(LumoCharaCon avatar) =>
        avatar.Get<Animator>().OrNull()?.IsIn("StationaryMovement") == true;

    /// <summary>
    /// For a silent `animationController.SetAnimation`, which fails without that room player's avatar.
    /// </summary>
    public static Task<bool> SetAnimation(long userId, string? asset) =>
        Task.FromResult(Missing.Fail("CharacterAnimationController.SetAnimation", userId, asset));

    /// <summary>For `animationController.SetLoopState`, which fails without an avatar.</summary>
    public static bool SetLoopState(long userId, bool loops) =>
        Missing.Fail("CharacterAnimationController.SetLoopState", userId, loops);

    /// <summary>For the report of the own avatar's `animationController`, as the answer of a command.</summary>
    public static LumoCommandResult AnimationReport() =>
        LumoCommandResult.Of(Missing.Fail("CharacterAnimationController"));

    /// <summary>For giving the own avatar's look-at its default target again and turning the solver on.</summary>
    public static void RestoreOwnLookAt() => Missing.Note("The look-at of the own avatar");

    /// <summary>For `LumoCharaCon.UpdateHeadAndBodyMesh`, whose meshes only the controllers read.</summary>
    public static void UpdateHeadAndBodyMesh(LumoCharaCon avatar)
    {
    }

    /// <summary>For `playerInteractionRoleType` of the own avatar's interaction controller being receiver.</summary>
    public static bool OwnAvatarIsReceiver => false;

    /// <summary>For the own user id being a key of `StatefulMultiManager.MembersTeams`.</summary>
    public static bool OwnAvatarHoldsHands => false;

    /// <summary>For the interaction controller's `UpdateSelfInteraction(false)`.</summary>
    public static void UpdateInteraction(LumoCharaCon avatar)
    {
    }

    /// <summary>
    /// For the interaction controller's `Exit`, its receiver's `CancelInteraction(it, true)`, and its own.
    /// </summary>
    public static void EndInteraction(LumoCharaCon avatar)
    {
    }

    /// <summary>For `CancelInteraction` of the own avatar's interaction controller.</summary>
    public static void CancelOwnInteraction() => Missing.Note("CancelInteraction");

    /// <summary>For `CharacterBubbleManager.Init`.</summary>
    public static void InitBubbles()
    {
    }

    /// <summary>For `CharacterBubbleManager.ClearAll`.</summary>
    public static void ClearBubbles(long userId)
    {
    }

    /// <summary>For `CharacterBubbleManager.Speak` at the manager's own chat point, which never fails.</summary>
    public static bool Speak(long userId, string text) =>
        Missing.Fail("CharacterBubbleManager.Speak", userId, text.Length);

    /// <summary>For `CharacterBubbleManager.PrepareSpeak`, which never fails.</summary>
    public static bool PrepareSpeak(long userId, bool typing) =>
        Missing.Fail("CharacterBubbleManager.PrepareSpeak", userId, typing);
}
