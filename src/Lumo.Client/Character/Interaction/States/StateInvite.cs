using Lumo.Interaction;

namespace Lumo.Character;

/// <summary>Holds out a hand, or whatever the action begins with, until the other one comes.</summary>
sealed class StateInvite(InteractionPlayerController avatar) : AvatarState(avatar)
{
    protected override void Begin(InterStateData data) => Avatar.PlayInviteAnimation(
        data.multiActionEvent != 0 ? data.multiActionEvent : data.statefulMultiActionEvent);

    protected override Task DoExit(bool exitImmediate)
    {
        Avatar.CancelInteraction(Avatar, exitImmediate);
        return Task.CompletedTask;
    }
}
