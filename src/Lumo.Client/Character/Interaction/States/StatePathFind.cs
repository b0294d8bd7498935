using Lumo.Interaction;

namespace Lumo.Character;

/// <summary>A walk to somebody or something.</summary>
sealed class StatePathFind(InteractionPlayerController avatar) : AvatarState(avatar)
{
    protected override void Begin(InterStateData data) => Avatar.DoPathFind(data.interTarget, data.finishInterCall);

    protected override void Update(InterStateData data)
    {
        if (Avatar.receiverController == data.interTarget) return;
        Avatar.PathFindOver();
        Begin(data);
    }

    protected override Task DoExit(bool exitImmediate)
    {
        Avatar.PathFindOver();
        return Task.CompletedTask;
    }
}
