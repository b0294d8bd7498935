using Lumo.Character;

namespace Lumo.App.Produce;

/// <summary>The soft shade on the ground at the own avatar's feet, which comes and goes with it.</summary>
public class FeetShade : Component
{
    protected override void OnLate() =>
        this.InChildren<Renderer>()!.Enabled = CharacterManager.Instance.GetController().OrNull()?.IsShown == true;
}
