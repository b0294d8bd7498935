using SkiaSharp;

namespace Lumo.Engine;

internal static partial class Painter
{
    /// <summary>The side of an icon inside a text, in font sizes.</summary>
    const float InlineIconSide = 1.12f;

    const float StrikesPerFontSize = 12;

    static readonly Cache<float, SKMaskFilter> Blurs = new(8);

    /// <summary>A rectangle in the stroke's own space that holds all of its text.</summary>
    public static RectF Reach(TextBlock block, in Stroke stroke)
    {
        var size = new Vector2(0, block.Lines[^1].Top + block.Lines[^1].Height);
        foreach (var line in block.Lines) size.X = Math.Max(size.X, line.Width);
        var margin = block.Lines[0].Height / 2 + stroke.Width * 3;
        var corner = (stroke.Size - size) * stroke.Align.Shares() - new Vector2(margin);
        return new RectF(corner.X, corner.Y, size.X + 2 * margin, size.Y + 2 * margin);
    }

    static void PaintText(in Stroke stroke, SKRect rect)
    {
        var block = (TextBlock)stroke.Source!;
        var behind = stroke.Kind != StrokeKind.Text;
        if (stroke.Kind == StrokeKind.TextOutline)
        {
            (Brush.IsStroke, Brush.StrokeWidth, Brush.StrokeJoin) = (true, 2 * stroke.Width, SKStrokeJoin.Round);
        }
        else if (behind && stroke.Width > 0)
        {
            Brush.MaskFilter = Blurs.Find(stroke.Width)
                ?? Blurs.Add(stroke.Width, SKMaskFilter.CreateBlur(SKBlurStyle.Normal, stroke.Width));
        }

        if (stroke.Cut)
        {
            _canvas.Save();
            ClipTo(rect, default);
        }

        UseGradient(stroke);
        var share = stroke.Align.Shares();
        var top = (rect.Height - block.Lines[^1].Top - block.Lines[^1].Height) * share.Y;
        foreach (var piece in block.Pieces)
        {
            ref var line = ref block.Lines[piece.Line];
            var at = new Vector2((rect.Width - line.Width) * share.X + piece.X, top + line.Baseline);
            var middle = at.Y - piece.Size * BrokenLine.MiddleAboveBaseline;
            var color = !behind && piece.Color is { } own ? own with { A = own.A * stroke.Color.A } : stroke.Color;
            Brush.Color = ToSkia(color);
            Brush.IsAntialias = true;
            if (piece.Glyphs != null) _canvas.DrawText(piece.Glyphs, at.X, at.Y, Brush);
            if (behind) continue;
            if (piece.Sprite != null)
            {
                PaintIcon(piece.Sprite.Icon!, new Vector2(at.X + piece.Width / 2, middle), piece.Size * InlineIconSide);
            }

            if (!piece.Struck && !stroke.Struck) continue;
            var length = Math.Min(piece.Width, line.Width - piece.X);
            _canvas.DrawRect(at.X, middle, length, piece.Size / StrikesPerFontSize, Brush);
        }

        if (stroke.Cut) _canvas.Restore();
    }
}
