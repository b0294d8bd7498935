using Lumo.App.Command;
using Lumo.Character;

namespace Lumo.Unbuilt;

/// <summary>Moving and animating avatars, what they do with each other, and their speech bubbles.</summary>
static class CharacterControl
{
    /// <summary>
    /// For `StatefulMultiController.Reset`, `BackToDefault` and `StopWatching(false)`, in this order.
    /// </summary>
    public static void ResetInteraction(LumoCharaCon avatar)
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

    /// <summary>For `CharacterBubbleManager.ChatPointID`.</summary>
    public static ulong OwnChatPoint => 0;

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
