namespace Lumo.App.Panel;

/// <summary>Hears every value of the slider that it has opened.</summary>
public interface ISlider
{
    void OnValueChanger(float value);
}
