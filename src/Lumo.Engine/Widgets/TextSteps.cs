using System.Globalization;
using System.Text;

namespace Lumo.Engine;

/// <summary>
/// Steps through a text by what a reader takes for one character, or one word. All places are string indexes.
/// </summary>
static class TextSteps
{
    enum Kind { Blank, Letter, Ideograph, Sign }

    public static int Count(string text) => new StringInfo(text).LengthInTextElements;

    public static int Next(string text, int index) => index + StringInfo.GetNextTextElementLength(text.AsSpan(index));

    public static int Previous(string text, int index) => index <= 0 ? 0 : Floor(text, index - 1);

    /// <summary>The start of the character that holds this index, or the nearer end of the text.</summary>
    public static int Floor(string text, int index)
    {
        if (index >= text.Length) return text.Length;
        var start = 0;
        while (Next(text, start) is var next && next <= index) start = next;
        return start;
    }

    public static int NextWord(string text, int index)
    {
        while (index < text.Length && KindAt(text, index) == Kind.Blank) index = Next(text, index);
        return index < text.Length ? WordAt(text, index).End : index;
    }

    public static int PreviousWord(string text, int index)
    {
        do index = Previous(text, index);
        while (index > 0 && KindAt(text, index) == Kind.Blank);
        return WordAt(text, index).Start;
    }

    /// <summary>The run of letters, ideographs, signs or blanks around a character.</summary>
    public static (int Start, int End) WordAt(string text, int index)
    {
        var (start, end) = (0, 0);
        while (end < text.Length && end <= index)
        {
            start = end;
            var kind = KindAt(text, start);
            while (end < text.Length && KindAt(text, end) == kind) end = Next(text, end);
        }

        return (start, end);
    }

    public static (int Start, int End) ParagraphAt(string text, int index)
    {
        var end = text.IndexOf('\n', index);
        return (text.AsSpan(0, index).LastIndexOf('\n') + 1, end >= 0 ? end : text.Length);
    }

    static Kind KindAt(string text, int index)
    {
        Rune.DecodeFromUtf16(text.AsSpan(index), out var rune, out _);
        if (Rune.IsWhiteSpace(rune)) return Kind.Blank;
        if (!Rune.IsLetterOrDigit(rune) && rune.Value is not ('_' or '\'')) return Kind.Sign;
        return rune.Value >= 0x2E80 ? Kind.Ideograph : Kind.Letter;
    }
}
