namespace Lumo;

/// <summary>The number beside an entry that has news.</summary>
public static class CountBadge
{
    const float Height = 60;

    /// <summary>Hidden when there is nothing to count.</summary>
    public static void Show(int count, TextGraphic text, Image badge)
    {
        badge.Object.Active = count > 0;
        if (count < 1) return;
        text.Text = count < 100 ? $"{count}" : "99+";
        badge.Rect.SizeDelta = new(count switch { < 10 => Height, < 100 => 83, _ => 106 }, Height);
    }
}
