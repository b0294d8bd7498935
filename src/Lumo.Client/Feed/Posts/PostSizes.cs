namespace Lumo.App.UI;

/// <summary>How high a post's row is. The labels are laid out like those of the cell, and never drawn.</summary>
/// <param name="text">As wide as the cell's text.</param>
/// <param name="folded">The box of a folded text.</param>
/// <param name="rest">The cell without its text, the gap below the text included.</param>
readonly struct PostSizes(RichLabel text, RectNode folded, RectNode rest)
{
    /// <summary>A text that exceeds the box by no more than this is shown whole.</summary>
    const int Tolerance = 6;

    const int Gap = 30;

    public (int Collapsed, int Expanded) Of(string? word)
    {
        var expanded = Ceiling(text.Measure(word ?? "", text.Rect.Area.Width).Y);
        var collapsed = Ceiling(folded.Area.Height);
        if (expanded <= collapsed + Tolerance) collapsed = expanded;
        return string.IsNullOrEmpty(word) ? (collapsed - Gap, collapsed - Gap) : (collapsed, expanded);
    }

    int Ceiling(float textHeight) => (int)MathF.Ceiling(rest.Area.Height + textHeight);
}
