using Lumo.Interaction;

namespace Lumo.Character;

/// <summary>Hand in hand. The hands find each other by themselves.</summary>
sealed class StateStatefulMultiPlay(InteractionPlayerController avatar) : AvatarState(avatar)
{
    protected override void Begin(InterStateData data)
    {
        // The pickers of motions then offer to let go.
        if (Avatar.IsOwn)
            LumoNetworkManager.Instance.SendNotification(LumoNotification.STARTPLAYACTIONLATER, data.teamID);
    }
}
