namespace Lumo;

/// <summary>A button that tints further graphics with its state, and reports that state.</summary>
public class LumoButton : Button
{
    public enum ButtonState { Normal, Highlighted, Pressed, Selected, Disabled }

    public Graphic?[] targetGraphics = [];
    public Action<ButtonState>? onSelectionStateChange;

    protected override void OnStateChanged(SelectState state, bool instant)
    {
        base.OnStateChanged(state, instant);
        onSelectionStateChange?.Invoke((ButtonState)state);
        var tint = State switch
        {
            SelectState.Highlighted => Colors.Highlighted,
            SelectState.Pressed => Colors.Pressed,
            SelectState.Selected => Colors.Selected,
            SelectState.Disabled => Colors.Disabled,
            _ => Colors.Normal
        };
        foreach (var graphic in targetGraphics) graphic.OrNull()?.CrossFade(tint, Colors.FadeTime, real: true);
    }
}
