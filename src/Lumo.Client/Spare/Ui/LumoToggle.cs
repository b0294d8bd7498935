namespace Lumo.App.LumoUI;

/// <summary>A toggle whose label has one style while it is on and another while it is off.</summary>
public class LumoToggle : Toggle
{
    public Color defaultColor, selectColor;
    public int defaultSize, selectSize;
    public Font? defaultFont, selectFont;

    [Stored] internal Label? label;
    bool _shownOn;

    public void ChangeSelect(bool value)
    {
        _shownOn = value;
        if (label == null) return;
        (label.Color, label.Font, label.Size) =
            value ? (selectColor, selectFont, selectSize) : (defaultColor, defaultFont, defaultSize);
    }

    protected override void OnStarted() => ChangeSelect(IsOn);

    protected override void OnFrame()
    {
        if (IsOn != _shownOn) ChangeSelect(IsOn);
    }
}
