namespace Lumo.Engine;

/// <summary>
/// The letters from Start up to End. The width leaves out blanks at the end and includes the dots of a cut line.
/// </summary>
internal readonly record struct BrokenLine(
    int Start, int End, float Width, float Top, float Height, float FontSize, bool Dotted)
{
    /// <summary>In font sizes: where the middle of capitals and Chinese characters lies.</summary>
    public const float MiddleAboveBaseline = 0.37f;

    public float Baseline => Top + Height / 2 + FontSize * MiddleAboveBaseline;
}

/// <summary>
/// What lines must keep to. Lines beyond the height are dropped, but never the first; 0 lines: any number.
/// </summary>
internal readonly record struct LineRules(float Width, float Height, bool Wrap, int MaxLines, bool Dots, float Spacing);

/// <summary>Breaks shaped text into lines, for measuring and drawing alike.</summary>
internal static class LineBreaker
{
    /// <summary>In font sizes.</summary>
    public const float LineHeight = 1.2f;

    public const string Dots = "...";

    // A label that was given its preferred size must not break because of rounding.
    const float Slack = 0.5f;

    public static ShapedText DotsFor(ShapedText text) =>
        ShapedText.Of(Dots, text.Styles[0].Font, text.Styles[0].Size, tags: false);

    /// <summary>Fills the list and answers the size in whole units; an empty text has no lines.</summary>
    public static Vector2 Break(ShapedText text, in LineRules rules, List<BrokenLine> lines)
    {
        lines.Clear();
        var letters = text.Letters;
        if (letters.Length == 0) return default;

        float top = 0;
        for (int start = 0, end; ; start = end)
        {
            end = LineEnd(letters, start, rules.Wrap ? rules.Width : float.PositiveInfinity);
            var size = start == end ? text.Styles[0].Size : 0;
            for (var i = start; i < end; i++) size = Math.Max(size, text.Styles[letters[i].Style].Size);
            var height = MathF.Round(size * LineHeight);
            var line = new BrokenLine(start, end, WidthOf(letters, start, end), top, height, size, Dotted: false);
            if (lines.Count > 0 && (lines.Count == rules.MaxLines || top + line.Height > rules.Height + Slack))
            {
                if (rules.Dots && start < letters.Length) lines[^1] = Dotted(text, lines[^1], rules.Width);
                break;
            }

            lines.Add(rules.Dots && line.Width > rules.Width + Slack ? Dotted(text, line, rules.Width) : line);
            top += line.Height + rules.Spacing * text.Styles[0].Size / 100;
            if (end == letters.Length && (start == end || letters[end - 1].Kind != LetterKind.NewLine)) break;
        }

        float width = 0;
        foreach (var line in lines) width = Math.Max(width, line.Width);
        return new Vector2(MathF.Ceiling(width), MathF.Ceiling(lines[^1].Top + lines[^1].Height - 0.01f));
    }

    static int LineEnd(Letter[] letters, int start, float width)
    {
        float x = 0;
        var lastBreak = start;
        for (var i = start; i < letters.Length; i++)
        {
            if (letters[i].Kind == LetterKind.NewLine) return i + 1;
            if (letters[i].BreakBefore) lastBreak = i;
            x += letters[i].Advance;
            var overflows = x > width + Slack && i > start && letters[i].Kind != LetterKind.Blank;
            if (overflows) return lastBreak > start ? lastBreak : i;
        }

        return letters.Length;
    }

    static float WidthOf(Letter[] letters, int start, int end)
    {
        while (end > start && letters[end - 1].Kind is LetterKind.Blank or LetterKind.NewLine) end--;
        float width = 0;
        for (var i = start; i < end; i++) width += letters[i].Advance;
        return width;
    }

    /// <summary>The line filled to the last character that leaves room for the dots.</summary>
    static BrokenLine Dotted(ShapedText text, BrokenLine line, float width)
    {
        var letters = text.Letters;
        var dots = WidthOf(DotsFor(text).Letters, 0, Dots.Length);
        var end = line.Start;
        for (var x = dots; end < letters.Length && letters[end].Kind != LetterKind.NewLine; end++)
        {
            x += letters[end].Advance;
            if (x > width + Slack) break;
        }

        while (end > line.Start && letters[end - 1].Kind == LetterKind.Blank) end--;
        return line with { End = end, Width = WidthOf(letters, line.Start, end) + dots, Dotted = true };
    }
}
