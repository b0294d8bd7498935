namespace Lumo;

/// <summary>Fits in width; spacing and padding of a group are not taken off.</summary>
public class HorizontalFit : FitLayoutGroup
{
    public override void AutoFit()
    {
        if (wantToFit != null)
            wantToFit.SizeDelta = new Vector2(Rect.Area.Width - GetStaticGroupWidth(), wantToFit.Area.Height);
    }

    public override void UpdateWidthOrHight() => AutoFit();
}
