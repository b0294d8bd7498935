using Lumo.Character;

namespace Lumo.App.Panel;

/// <summary>Opens the shared slider for one of the body's sliders, without an editor around it.</summary>
public class BodyCustomizeCell : Component, ISlider
{
    public int index;

    CharacterBodyCustomize _character;

    public void Init(CharacterBodyCustomize character)
    {
        _character = character;
        Get<Button>()!.Clicked.Add(CreateSlider);
    }

    public void OnValueChanger(float value) => _character.parameters[index].value = value;

    void CreateSlider()
    {
        var slider = _character.parameters[index];
        SliderControl.Open(SceneObject.Find("PanelRoot")!.Node, this).Show(slider.min, slider.max, slider.value);
    }
}
