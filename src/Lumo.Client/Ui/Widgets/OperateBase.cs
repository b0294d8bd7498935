namespace Lumo.App.Tool;

/// <summary>A button that knows whether it is held.</summary>
public class OperateBase : Button
{
    /// <summary>1 from the press to the release, else 0.</summary>
    public int operating;

    public override void OnPointerDown(PointerEvent e)
    {
        base.OnPointerDown(e);
        operating = 1;
    }

    public override void OnPointerUp(PointerEvent e)
    {
        base.OnPointerUp(e);
        operating = 0;
    }

    /// <summary>A hidden button never hears of its release.</summary>
    protected override void OnDisabled()
    {
        base.OnDisabled();
        operating = 0;
    }
}
