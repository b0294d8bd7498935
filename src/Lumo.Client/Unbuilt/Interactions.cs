using Lumo.Character;

namespace Lumo.Unbuilt;

/// <summary>What the avatars of a world need of their interaction controllers.</summary>
static class Interactions
{
    /// <summary>For `SelfIsLoop` of `InteractionPlayerController`.</summary>
    public static void SetLoop(LumoCharaCon avatar, bool loops)
    {
    }

    /// <summary>For its `Init`, after its `bodyType` was set to that of the avatar's assets.</summary>
    public static void Init(LumoCharaCon avatar)
    {
    }

    /// <summary>For `UpdateSelfInteraction(true)`.</summary>
    public static void UpdateAtOnce(LumoCharaCon avatar)
    {
    }

    /// <summary>For `DisconnectFromTeam` of its `StatefulMultiController`.</summary>
    public static void LetGo(LumoCharaCon avatar)
    {
    }

    /// <summary>For `ClickGetPersonData.isOn`.</summary>
    public static void TapPeople(bool on)
    {
    }

    /// <summary>For `CharacterBubbleManager.ShowName`.</summary>
    public static void ShowName(long userId, string name)
    {
    }
}
