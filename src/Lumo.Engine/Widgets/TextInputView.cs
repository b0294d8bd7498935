namespace Lumo.Engine;

/// <summary>
/// The geometry of a <see cref="TextInput"/>: places of string indexes in its label's space, scrolling, and the marks
/// for caret, selection and composition, which exist only while it is edited.
/// </summary>
sealed class TextInputView(TextInput input)
{
    /// <summary>Beside the text, for a caret that does not touch its first letter.</summary>
    public const float Margin = 6;

    const float CaretWidth = 4, UnderlineHeight = 3, SelectionAlpha = 0.25f;
    const double BlinkTime = 0.53, BlinksUntilRest = 20;

    readonly List<Image> _marks = [];
    int _marksUsed;
    RectF _caret;
    bool _revealCaret;
    double _blinkStart;

    public int LineCount => Math.Max(Info.Lines.Count, 1);

    public RectF CaretOnScreen => HitTest.ScreenBox(Label.Rect, _caret);

    RichLabel Label => input.TextLabel;

    TextInfo Info => Label.Info;

    /// <summary>The first character that begins at or after a string index.</summary>
    public int CharacterAt(int index)
    {
        var chars = Info.Chars;
        var character = 0;
        while (character < chars.Count && chars[character].StringIndex < index) character++;
        return character;
    }

    public int IndexOfCharacter(int character) =>
        character <= 0 ? 0 : character < Info.Chars.Count ? Info.Chars[character].StringIndex : Label.Text.Length;

    public int LineOf(int index, bool atLineEnd) => Gap(index, atLineEnd).Line;

    /// <summary>Without width, as high as its line.</summary>
    public RectF CaretAt(int index, bool atLineEnd)
    {
        var (line, x) = Gap(index, atLineEnd);
        return LineBox(line) with { X = x, Width = 0 };
    }

    /// <summary>The gap of a line that is nearest to an x; the first or last one for an endless x.</summary>
    public int IndexInLine(int line, float x)
    {
        var chars = Info.Chars;
        var (nearest, found) = (float.PositiveInfinity, Label.Text.Length);
        for (var i = 0; i < chars.Count; i++)
        {
            var c = chars[i];
            if (c.Line != line) continue;
            Consider(c.Start, i);
            if (!IsLineEnd(c) && (i + 1 == chars.Count || chars[i + 1].Line > line)) Consider(c.End, i + 1);
        }

        return found;

        void Consider(float gap, int next)
        {
            var distance = MathF.Abs(gap - x);
            if (distance < nearest || (distance == nearest && x > gap)) (nearest, found) = (distance, IndexOfCharacter(next));
        }
    }

    /// <summary>In a field of several lines, the room below the text is behind its end: people tap there to write on.</summary>
    public (int Line, float X) PlaceAt(Vector2 screen)
    {
        Label.Rect.ScreenToLocal(screen, out var local);
        var line = 0;
        while (line < LineCount && local.Y < LineBox(line).Y) line++;
        if (line < LineCount) return (line, local.X);
        return (LineCount - 1, input.Lines == LineType.Single ? local.X : float.PositiveInfinity);
    }

    /// <summary>At the next draw, when the field has its final size.</summary>
    public void RevealCaret() => (_revealCaret, _blinkStart) = (true, Clock.Real);

    public void ScrollTo(float relative)
    {
        var (least, most) = ScrollLimits();
        Label.Rect.AnchoredPosition =
            new Vector2(Maths.Lerp(most.X, least.X, relative), Maths.Lerp(least.Y, most.Y, relative));
    }

    /// <summary>False when it is already at that end.</summary>
    public bool ScrollLines(float lines)
    {
        var before = Label.Rect.AnchoredPosition;
        Scroll(before + new Vector2(0, lines * LineBox(0).Height));
        return Label.Rect.AnchoredPosition != before;
    }

    /// <summary>While it is not edited.</summary>
    public void Rest()
    {
        foreach (var mark in _marks) EngineObject.DestroyNow(mark.Object);
        _marks.Clear();
        Scroll(Label.Rect.AnchoredPosition);
    }

    /// <summary>Shows the caret and a range: selected, or underlined while it is being composed.</summary>
    public void Mark(int caret, bool atLineEnd, int from, int to, bool composing)
    {
        _caret = CaretAt(caret, atLineEnd);
        var scroll = Label.Rect.AnchoredPosition;
        var view = Label.Rect.Area;
        if (_revealCaret)
        {
            scroll = Vector2.Min(scroll, Max(view) - Max(_caret with { Width = WidthBehind(caret) }));
            scroll = Vector2.Max(scroll, Min(view) - Min(_caret));
            _revealCaret = false;
        }

        Scroll(scroll);
        _marksUsed = 0;
        var color = input.CaretColor ?? Label.Color;
        if (from < to) MarkRange(from, to, composing, composing ? Label.Color : color with { A = SelectionAlpha });

        // After a while it stays lit, so that a field that is left alone costs no frames.
        var blinks = (Clock.Real - _blinkStart) / BlinkTime;
        if ((from == to || composing) && !input.ReadOnly && ((int)blinks % 2 == 0 || blinks > BlinksUntilRest))
        {
            var left = view.X - Label.Rect.AnchoredPosition.X;
            var x = _caret.X <= left
                ? left - Margin
                : MathF.Min(_caret.X - CaretWidth / 4, left + view.Width - CaretWidth);
            var margin = MathF.Max(0, _caret.Height - Label.Size * LineBreaker.LineHeight) / 2;
            Put(new RectF(x, _caret.Y + margin, CaretWidth, _caret.Height - 2 * margin), color);
        }

        for (var i = _marksUsed; i < _marks.Count; i++) _marks[i].Enabled = false;
    }

    static Vector2 Min(RectF r) => new(r.X, r.Y);

    static Vector2 Max(RectF r) => Min(r) + r.Size;

    /// <summary>What was written last lies on the right of the caret where it is read from the right.</summary>
    float WidthBehind(int caret)
    {
        var (chars, i) = (Info.Chars, CharacterAt(caret));
        var width = 0f;
        for (var line = i > 0 ? chars[i - 1].Line : 0; i > 0 && chars[i - 1].FromRight && chars[i - 1].Line == line; i--)
            width = chars[i - 1].Start - _caret.X;
        return MathF.Max(0, width);
    }

    bool IsLineEnd(TextChar c) => Label.Text[c.StringIndex] is '\n' or '\r';

    (int Line, float X) Gap(int index, bool atLineEnd)
    {
        var chars = Info.Chars;
        var next = CharacterAt(index);
        if (next > 0 && (atLineEnd || next == chars.Count) && chars[next - 1] is var before && !IsLineEnd(before))
        {
            return (before.Line, before.End);
        }

        return next < chars.Count
            ? (chars[next].Line, chars[next].Start)
            : (LineCount - 1, LineBox(LineCount - 1).X);
    }

    /// <summary>An empty text has no lines; its one lies where the first letter will come.</summary>
    RectF LineBox(int line)
    {
        if (Info.Lines.Count > 0) return Info.Lines[line].Extents;
        var (area, share, height) = (Label.Rect.Area, Label.Align.Shares(), Label.Measure("x").Y);
        return new RectF(area.X + area.Width * share.X, area.Y + (area.Height - height) * (1 - share.Y), 0, height);
    }

    /// <summary>
    /// How far the label may be moved so that no room shows beside a text that is larger than the view.
    /// </summary>
    (Vector2 Least, Vector2 Most) ScrollLimits()
    {
        var view = Label.Rect.Area;
        var (first, last) = (LineBox(0), LineBox(LineCount - 1));

        // A line's own width leaves out the blanks at its end.
        var right = Info.Chars.Count > 0
            ? MathF.Max(Max(first).X, Info.Chars[^1].TopLeft.X + Info.Chars[^1].Width)
            : first.X;
        var least = Vector2.Min(Max(view) - Max(first) with { X = right }, Vector2.Zero);
        var most = Vector2.Max(Min(view) - Min(last), Vector2.Zero);
        return input.Lines == LineType.Single
            ? (least with { Y = 0 }, most with { Y = 0 })
            : (least with { X = 0 }, most with { X = 0 });
    }

    void Scroll(Vector2 to)
    {
        if (to != Vector2.Zero || Label.Text.Length > 0)
        {
            var (least, most) = ScrollLimits();
            to = Vector2.Clamp(to, least, most);
        }

        Label.Rect.AnchoredPosition = to;
    }

    void MarkRange(int from, int to, bool underline, Color color)
    {
        var chars = Info.Chars;
        for (int i = CharacterAt(from), end = CharacterAt(to); i < end; i++)
        {
            var first = chars[i];
            while (i + 1 < end && (chars[i + 1].Line, chars[i + 1].FromRight) == (first.Line, first.FromRight)) i++;
            var last = IsLineEnd(chars[i]) ? chars[i] with { Width = Label.Size / 4 } : chars[i];
            var box = LineBox(first.Line) with
            {
                X = MathF.Min(first.Start, last.End),
                Width = MathF.Abs(last.End - first.Start),
            };
            Put(underline ? box with { Y = box.Y + UnderlineHeight, Height = UnderlineHeight } : box, color);
        }
    }

    void Put(RectF box, Color color)
    {
        if (_marksUsed == _marks.Count)
        {
            var made = new SceneObject("mark", Label.Node, rect: true);
            made.Rect.AnchorMin = made.Rect.AnchorMax = Label.Rect.Pivot;
            made.Rect.Pivot = Vector2.Zero;
            _marks.Add(made.Add<Image>());
        }

        var mark = _marks[_marksUsed++];
        (mark.Enabled, mark.Color) = (true, color);
        (mark.Rect.AnchoredPosition, mark.Rect.SizeDelta) = (Min(box), box.Size);
    }
}
