using Lumo.Interaction;

namespace Lumo.Character;

/// <summary>Uses a thing of the map. Who changes to another thing leaves the first one at once.</summary>
sealed class StateElement(InteractionPlayerController avatar) : AvatarState(avatar)
{
    InteractionObjectController? _thing;

    public override void MustExit() => Avatar.IsStateSwitch = false;

    protected override void Begin(InterStateData data)
    {
        _thing = data.interTarget as InteractionObjectController;
        if (_thing) _thing.ReachTargetPoint(Avatar);
    }

    protected override void Update(InterStateData data)
    {
        if (_thing && data.interTarget != _thing) _thing.CancelInteraction(Avatar, immediate: true);
        Begin(data);
    }

    protected override async Task DoExit(bool exitImmediate)
    {
        if (!_thing) return;
        _thing.CancelInteraction(Avatar, exitImmediate);
        _thing = null;
        await Avatar.WaitStateSwitch();
    }
}
