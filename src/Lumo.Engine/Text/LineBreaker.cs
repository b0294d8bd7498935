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
/// What lines must keep to. Lines beyond the height are dropped, but never the first; 0 lines: any number. Even lines are
/// about equally long, so that no single word or character is left for the last one.
/// </summary>
internal readonly record struct LineRules(
    float Width, float Height, bool Wrap, int MaxLines, bool Dots, float Spacing, bool Even = false);

/// <summary>Breaks shaped text into lines, for measuring and drawing alike.</summary>
internal static class LineBreaker
{
    /// <summary>In font sizes.</summary>
    public const float LineHeight = 1.2f;

    public const string Dots = "...";

    // A label that was given its preferred size must not break because of rounding.
    const float Slack = 0.5f;

    const float EvenStep = 4;

    public static ShapedText DotsFor(ShapedText text) =>
        ShapedText.Of(Dots, text.Styles[0].Font, text.Styles[0].Size, tags: false);

    /// <summary>Fills the list and answers the size in whole units; an empty text has no lines.</summary>
    public static Vector2 Break(ShapedText text, in LineRules rules, List<BrokenLine> lines)
    {
        lines.Clear();
        var letters = text.Letters;
        if (letters.Length == 0) return default;
        if (rules.Even && rules.Wrap && float.IsFinite(rules.Width)
            && EvenWidth(letters, rules) is var narrow && narrow < rules.Width)
            return Break(text, rules with { Width = narrow, Even = false }, lines);

        float top = 0;
        for (int start = 0, end; ; start = end)
        {
            end = LineEnd(letters, start, rules.Wrap ? rules.Width : float.PositiveInfinity);
            var line = LineOf(text, start, end, top);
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

    /// <summary>As high as its largest letters need.</summary>
    static BrokenLine LineOf(ShapedText text, int start, int end, float top)
    {
        var letters = text.Letters;
        var size = start == end ? text.Styles[0].Size : 0;
        for (var i = start; i < end; i++) size = Math.Max(size, text.Styles[letters[i].Style].Size);
        var height = MathF.Round(size * LineHeight);
        return new(start, end, WidthOf(letters, start, end), top, height, size, Dotted: false);
    }

    /// <summary>The least width that takes no more lines and breaks no word; the whole one where lines have to be cut.</summary>
    static float EvenWidth(Letter[] letters, in LineRules rules)
    {
        var count = CountLines(letters, rules.Width);
        if (count == 1 || (rules.MaxLines > 0 && count > rules.MaxLines)) return rules.Width;

        var (low, high) = (LongestWord(letters), rules.Width);
        while (high - low > EvenStep)
        {
            var middle = (low + high) / 2;
            if (CountLines(letters, middle) > count) low = middle;
            else high = middle;
        }

        return high;
    }

    static int CountLines(Letter[] letters, float width)
    {
        var count = 0;
        for (var start = 0; start < letters.Length; count++) start = LineEnd(letters, start, width);
        return count;
    }

    static float LongestWord(Letter[] letters)
    {
        float longest = 0, word = 0;
        foreach (ref readonly var letter in letters.AsSpan())
        {
            if (letter.BreakBefore || letter.Kind is LetterKind.Blank or LetterKind.NewLine) word = 0;
            if (letter.Kind is not (LetterKind.Blank or LetterKind.NewLine)) word += letter.Advance;
            longest = Math.Max(longest, word);
        }

        return longest;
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
