using Lumo.Interaction;

namespace Lumo.Character;

/// <summary>Nothing but standing and walking.</summary>
sealed class StateDefault(InteractionPlayerController avatar) : BaseState
{
    protected override void DoEnter(object? enterData) => avatar.ResetData();

    protected override void DoUpdate(object? enterData) => avatar.ResetData();
}
