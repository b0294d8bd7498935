using Lumo.Interaction;

namespace Lumo.Character;

/// <summary>An action of two people: one invites, then both play.</summary>
sealed class StateMulti : AvatarState
{
    const string Waits = "default", Invites = "invite", Plays = "play";

    public StateMulti(InteractionPlayerController avatar) : base(avatar)
    {
        RegisterState(Waits, new BaseState());
        RegisterState(Invites, new StateInvite(avatar));
        RegisterState(Plays, new StateMultiPlay(avatar));
    }

    protected override void Begin(InterStateData data) => ChangeState(data.step switch
    {
        AnimationStepType.STARTPLAYACTION => Plays,
        AnimationStepType.RECEIVEACTIONINVITE => Invites,
        _ => Waits,
    }, data, waitTransition: true);

    protected override Task DoExit(bool exitImmediate)
    {
        Avatar.CancelInteraction(Avatar, exitImmediate);
        return Task.CompletedTask;
    }
}
