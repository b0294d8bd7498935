namespace Lumo.Engine;

internal enum StrokeKind { Surface, Picture, Icon, Text, Border, Shadow, TextShadow, TextOutline }

internal readonly record struct Gradient(Color From, Color To, float Angle);

internal readonly record struct FillCut(Fill Kind, int Origin, bool Clockwise, float Amount);

/// <summary>
/// One thing to draw, with all that decides how it looks. Its own space begins at its upper left corner, y down; the
/// matrix leads to the pixels of the canvas.
/// </summary>
internal record struct Stroke
{
    public StrokeKind Kind;
    public Matrix3x2 Matrix;
    public Vector2 Size;
    public Vector4 Radii;
    public Color Color;
    public Gradient? Gradient;
    public FillCut Fill;
    public int Clip;

    /// <summary>A texture, icon shapes or a text block.</summary>
    public object? Source;

    public int Version;

    /// <summary>Pixels of the texture, from its lower left corner.</summary>
    public RectF Part;

    public Edges Slices;
    public PictureMode Mode;
    public Align Align;

    /// <summary>Of a border, ring or outline; the blur of a shadow.</summary>
    public float Width;

    /// <summary>Text: struck through, cut at the rectangle. Shadow: its middle is hidden.</summary>
    public bool Struck, Cut;
}
