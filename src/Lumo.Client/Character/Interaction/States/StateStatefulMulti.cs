using Lumo.Interaction;

namespace Lumo.Character;

/// <summary>Walks hand in hand, or holds out a hand to somebody who may join the line.</summary>
sealed class StateStatefulMulti : AvatarState
{
    const string Invites = "invite", Walks = "stateful";

    public StateStatefulMulti(InteractionPlayerController avatar) : base(avatar)
    {
        RegisterState(Invites, new StateInvite(avatar));
        RegisterState(Walks, new StateStatefulMultiPlay(avatar));
    }

    public override void MustExit() => GetCurrentState().MustExit();

    protected override void Begin(InterStateData data)
    {
        if (data.step is AnimationStepType.STARTPLAYACTION or AnimationStepType.RECEIVEACTIONINVITE)
        {
            ChangeState(
                data.step == AnimationStepType.STARTPLAYACTION ? Walks : Invites, data, waitTransition: true);
        }
    }

    protected override Task DoExit(bool exitImmediate) => GetCurrentState().ExitState(exitImmediate);
}
