using Lumo.Interaction;

namespace Lumo.Character;

/// <summary>An action for one, also by somebody in a line of people.</summary>
sealed class StateSingle(InteractionPlayerController avatar) : AvatarState(avatar)
{
    protected override void Begin(InterStateData data) => Avatar.SetPlaySingleAnimation(data.singleActionEvent);

    protected override Task DoExit(bool exitImmediate)
    {
        Avatar.CancelInteraction(Avatar, true);
        return Task.CompletedTask;
    }
}
