using Lumo.Interaction;

namespace Lumo.Character;

sealed class StateMultiPlay(InteractionPlayerController avatar) : AvatarState(avatar)
{
    protected override void Begin(InterStateData data) => Avatar.SetPlayMultiAnimation(data.multiActionEvent);

    protected override Task DoExit(bool exitImmediate)
    {
        Avatar.CancelInteraction(Avatar, true);
        return Task.CompletedTask;
    }
}
