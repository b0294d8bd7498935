namespace Lumo.App.Panel;

/// <summary>A sheet of a screen that slides in from the left. A tap beside it closes it.</summary>
public sealed class SideSheet
{
    readonly UIObjectAnimationHelper _slides = new();
    readonly Button _mask;
    readonly SceneObject _sheet;
    readonly SettingGear _gear;
    bool _open;

    /// <param name="opener">Opens it with a tap.</param>
    /// <param name="mask">Covers the screen behind the sheet.</param>
    /// <param name="sheet">What slides.</param>
    public SideSheet(Button opener, Button mask, Component sheet)
    {
        (_mask, _sheet, _gear) = (mask, sheet.Object, new(opener));
        _slides.PrepareForUIAnimation(_sheet);
        opener.Clicked.Add(Open);
        mask.Clicked.Add(() =>
        {
            if (!_open) return;
            _gear.Close();
            SlideOut();
        });
    }

    /// <summary>What the back key does on such a screen.</summary>
    public void Toggle()
    {
        if (_open) Close();
        else Open();
    }

    public void Close()
    {
        if (!_open) return;
        _gear.Reset();
        SlideOut();
    }

    void SlideOut()
    {
        _open = false;
        _slides.PlayExitAnimation(_sheet, UIObjectAnimationHelper.Left, () => _mask.Object.Active = _open);
    }

    void Open()
    {
        if (_open) return;
        _open = _mask.Object.Active = true;
        _gear.Open();
        _slides.PlayEnterAnimation(_sheet, UIObjectAnimationHelper.Left);
    }
}
