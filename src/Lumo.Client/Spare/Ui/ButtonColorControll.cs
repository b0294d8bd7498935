namespace Lumo;

/// <summary>Holds a button and colours for its states.</summary>
public class ButtonColorControll : Component
{
    public Button? myButton;
    public Color normalColor, highlightedColor, pressedColor, SelectedColor, DisabledColor;
}
