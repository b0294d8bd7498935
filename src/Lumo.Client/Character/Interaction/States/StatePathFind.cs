using Lumo.Interaction;

namespace Lumo.Character;

/// <summary>A walk to somebody or something.</summary>
sealed class StatePathFind(InteractionPlayerController avatar) : AvatarState(avatar)
{
    Action? _arrives;

    protected override void Begin(InterStateData data)
    {
        _arrives = data.finishInterCall;
        Avatar.DoPathFind(data.interTarget, _arrives);
    }

    protected override void Update(InterStateData data)
    {
        if (Avatar.receiverController == data.interTarget && _arrives == data.finishInterCall) return;
        Avatar.PathFindOver();
        Begin(data);
    }

    protected override Task DoExit(bool exitImmediate)
    {
        Avatar.PathFindOver();
        return Task.CompletedTask;
    }
}
