using Lumo.Interaction;

namespace Lumo.Character;

/// <summary>Something that an avatar does. Asked for again, it begins again with the new details.</summary>
abstract class AvatarState(InteractionPlayerController avatar) : BaseState
{
    protected InteractionPlayerController Avatar => avatar;

    protected abstract void Begin(InterStateData data);

    protected virtual void Update(InterStateData data) => Begin(data);

    protected sealed override void DoEnter(object? enterData)
    {
        if (avatar && enterData is InterStateData data) Begin(data);
    }

    protected sealed override void DoUpdate(object? enterData)
    {
        if (avatar && enterData is InterStateData data) Update(data);
    }
}
