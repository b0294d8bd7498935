namespace Lumo.Engine;

internal enum LetterKind : byte { Plain, Blank, NewLine, Wide, Sprite }

/// <summary>What a reader takes for one character, with its glyphs.</summary>
internal struct Letter
{
    public int Index, Length, Style, FirstGlyph, GlyphCount;
    public float Advance;
    public LetterKind Kind;
    public bool BreakBefore;

    /// <summary>Odd where it is read from the right, as Arabic is; numbers in it are one higher.</summary>
    public byte Level;
    public Font Font;
    public Sprite? Sprite;
}

/// <summary>Placed from the start of its letter on the base line, y down.</summary>
internal readonly record struct Glyph(ushort Id, Vector2 Offset);
