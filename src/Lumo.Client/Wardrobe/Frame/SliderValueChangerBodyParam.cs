namespace Lumo.App.Panel;

/// <summary>Moves one of the avatar's body sliders, except those that are nobody's to change.</summary>
public class SliderValueChangerBodyParam : SliderValueChangerHeadParam
{
    protected override bool MayWrite(int index) => index is not (11 or 12 or 13);
}
