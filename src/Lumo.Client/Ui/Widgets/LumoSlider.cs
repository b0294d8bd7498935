namespace Lumo.App.LumoUI;

/// <summary>A slider that also reports its value when it is let go.</summary>
public class LumoSlider : Slider
{
    public Action<float>? OnSlideFinish;

    public override void OnPointerUp(PointerEvent e)
    {
        base.OnPointerUp(e);
        OnSlideFinish?.Invoke(Value);
    }
}
