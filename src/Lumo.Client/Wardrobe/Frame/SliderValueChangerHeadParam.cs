using Lumo.Character;

namespace Lumo.App.Panel;

/// <summary>
/// Moves one of the avatar's head sliders. An index that has none reads 0 and ignores what is written.
/// </summary>
public class SliderValueChangerHeadParam : SliderValueChangerBase
{
    CharacterCustomize? _shape;
    int _index;

    // Looked up each time, since every load of the avatar brings new ones.
    CharacterCustomizeParameter? Parameter => _shape.OrNull()?.parameters.ElementAtOrDefault(_index);

    public void Init(CharacterCustomize shape, int index) => (_shape, _index) = (shape, index);

    public override float GetValue() => Parameter?.value ?? 0;

    public override float GetMin() => Parameter?.min ?? 0;

    public override float GetMax() => Parameter?.max ?? 0;

    public override void SetValue(float value)
    {
        if (Parameter is not { } parameter || !MayWrite(_index)) return;
        parameter.value = value;
        _shape!.Get<CharacterAssetController>().OrNull()?.configChanged = true;
    }

    protected virtual bool MayWrite(int index) => true;
}
