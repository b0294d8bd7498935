namespace Lumo.App.Panel;

/// <summary>What a slider cell moves.</summary>
public abstract class SliderValueChangerBase
{
    public abstract void SetValue(float value);

    public abstract float GetValue();

    /// <summary>May be above the maximum; the slider then runs downwards.</summary>
    public abstract float GetMin();

    public abstract float GetMax();
}
