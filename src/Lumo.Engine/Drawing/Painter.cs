using SkiaSharp;

namespace Lumo.Engine;

/// <summary>Draws strokes with Skia. One paint and one shape serve all of them, so a frame allocates nothing.</summary>
internal static partial class Painter
{
    static readonly SKPaint Brush = new();
    static readonly SKRoundRect Rounded = new();
    static readonly SKPoint[] Corners = new SKPoint[4];
    static readonly Cache<(Gradient, Color, Vector2), SKShader> Gradients = new(64);
    static readonly SKSamplingOptions Smooth = new(SKFilterMode.Linear);

    static SKCanvas _canvas = null!;

    /// <summary>From the present stroke to real pixels.</summary>
    static Matrix3x2 _matrix;

    static bool Upright => _matrix is { M12: 0, M21: 0 };

    static float PixelsPerUnit =>
        Math.Max(new Vector2(_matrix.M11, _matrix.M12).Length(), new Vector2(_matrix.M21, _matrix.M22).Length());

    public static SKColor ToSkia(Color c) => new(Byte(c.R), Byte(c.G), Byte(c.B), Byte(c.A));

    public static void Paint(
        SKCanvas canvas, ReadOnlySpan<Stroke> strokes, ReadOnlySpan<Clip> clips, in Matrix3x2 toPixels)
    {
        _canvas = canvas;
        var start = canvas.Save();
        var clip = -1;
        foreach (ref readonly var stroke in strokes)
        {
            if (stroke.Clip != clip)
            {
                canvas.RestoreToCount(start);
                canvas.Save();
                clip = stroke.Clip;
                ApplyClip(clips, clip, toPixels);
            }

            var hasEdges = stroke.Kind is StrokeKind.Surface or StrokeKind.Picture or StrokeKind.Border;
            Place(stroke.Matrix * toPixels, stroke.Size, snap: hasEdges);
            if (stroke.Kind is StrokeKind.Surface or StrokeKind.Picture) PaintInBands(stroke);
            else Paint(stroke);
        }

        canvas.RestoreToCount(start);
    }

    public static void PaintOpaque(SKCanvas canvas, Texture picture, SKRect pixels)
    {
        Brush.Reset();
        Brush.BlendMode = SKBlendMode.Src;
        var sameSize = picture.Width == pixels.Width && picture.Height == pixels.Height;
        canvas.DrawImage(picture.Image, pixels, sameSize ? default : Smooth, Brush);
    }

    static byte Byte(float channel) => (byte)(Maths.Clamp01(channel) * 255 + 0.5f);

    /// <summary>
    /// Corners make every pixel of a shape dear for the software driver, so the rows between them are drawn without.
    /// </summary>
    static void PaintInBands(in Stroke stroke)
    {
        const float WorthIt = 20_000;
        var top = MathF.Ceiling(Math.Max(stroke.Radii.X, stroke.Radii.Y) * _matrix.M22);
        var bottom = MathF.Ceiling(Math.Max(stroke.Radii.Z, stroke.Radii.W) * _matrix.M22);
        var middle = MathF.Round(stroke.Size.Y * _matrix.M22) - top - bottom;
        if (!Display.Software || !Upright || top + bottom <= 0 || middle * stroke.Size.X * _matrix.M11 < WorthIt
            || stroke.Fill.Kind != Fill.None || stroke.Mode == PictureMode.Fit)
        {
            Paint(stroke);
            return;
        }

        ReadOnlySpan<float> edges = [0, top, top + middle, top + middle + bottom];
        for (var band = 0; band < 3; band++)
        {
            _canvas.Save();
            var (from, to) = (edges[band] / _matrix.M22, edges[band + 1] / _matrix.M22);
            _canvas.ClipRect(new SKRect(0, from, stroke.Size.X, to));
            Paint(band == 1 ? stroke with { Radii = default } : stroke);
            _canvas.Restore();
        }
    }

    static void Paint(in Stroke stroke)
    {
        var whole = SKRect.Create(stroke.Size.X, stroke.Size.Y);
        Brush.Reset();
        Brush.IsAntialias = true;
        Brush.Color = ToSkia(stroke.Color);
        var cut = stroke.Fill.Kind != Fill.None && stroke.Fill.Amount < 1
            && (stroke.Kind != StrokeKind.Surface || (stroke.Fill.Kind == Fill.Radial && stroke.Width <= 0));
        if (cut)
        {
            _canvas.Save();
            ClipToFill(whole, stroke.Fill);
        }

        switch (stroke.Kind)
        {
            case StrokeKind.Surface:
                PaintSurface(stroke, whole);
                break;
            case StrokeKind.Border:
                PaintBorder(stroke, whole);
                break;
            case StrokeKind.Shadow:
                PaintShadow(stroke);
                break;
            case StrokeKind.Picture:
                PaintPicture(stroke, whole);
                break;
            case StrokeKind.Icon:
                UseGradient(stroke);
                var centre = new Vector2(whole.MidX, whole.MidY);
                PaintIcon((IconShapes)stroke.Source!, centre, Math.Min(whole.Width, whole.Height));
                break;
            default:
                PaintText(stroke, whole);
                break;
        }

        if (cut) _canvas.Restore();
    }

    /// <summary>
    /// Upright rectangles are moved onto whole pixels: edges stay sharp at any window size, and no hairline vanishes.
    /// </summary>
    static void Place(Matrix3x2 matrix, Vector2 size, bool snap)
    {
        if (snap && matrix is { M12: 0, M21: 0 } && size.X > 0 && size.Y > 0)
        {
            (matrix.M31, matrix.M11) = Snapped(matrix.M31, matrix.M11, size.X);
            (matrix.M32, matrix.M22) = Snapped(matrix.M32, matrix.M22, size.Y);
        }

        _matrix = matrix;
        _canvas.SetMatrix(
            new SKMatrix(matrix.M11, matrix.M21, matrix.M31, matrix.M12, matrix.M22, matrix.M32, 0, 0, 1));

        static (float Start, float Scale) Snapped(float start, float scale, float length)
        {
            // Small things keep their size wherever they lie, so that dots stay round; large ones keep their edges, so
            // that they meet.
            const float Small = 64;
            float from = MathF.Floor(start + 0.5f), exact = scale * length;

            // Most hairlines end where their row does, and the next row would cover what reaches beyond.
            if (exact is > 0 and < 1) from = MathF.Floor(start + exact + 0.5f) - 1;
            var pixels = Math.Abs(exact) < Small ? MathF.Round(exact) : MathF.Floor(start + exact + 0.5f) - from;
            return (from, (pixels != 0 || scale == 0 ? pixels : MathF.CopySign(1, scale)) / length);
        }
    }

    static void ApplyClip(ReadOnlySpan<Clip> clips, int index, in Matrix3x2 toPixels)
    {
        if (index < 0) return;
        ref readonly var clip = ref clips[index];
        ApplyClip(clips, clip.Outer, toPixels);
        Place(DrawList.FromUpperLeft(clip.Area, clip.Matrix) * toPixels, clip.Area.Size, snap: true);
        ClipTo(SKRect.Create(clip.Area.Width, clip.Area.Height), clip.Radii);
    }

    static void ClipTo(SKRect rect, Vector4 radii)
    {
        if (radii == default) _canvas.ClipRect(rect, antialias: !Upright);
        else _canvas.ClipRoundRect(Shape(rect, radii), antialias: true);
    }

    static SKRoundRect Shape(SKRect rect, Vector4 radii)
    {
        for (var i = 0; i < 4; i++) Corners[i] = new SKPoint(radii[i], radii[i]);
        Rounded.SetRectRadii(rect, Corners);
        return Rounded;
    }

    static void UseGradient(in Stroke stroke)
    {
        if (stroke.Gradient is { } gradient) Brush.Shader = GradientShader(gradient, stroke.Color, stroke.Size);
    }

    /// <summary>
    /// The colour is multiplied in; its alpha is left to the paint, so that a fade needs no new shader.
    /// </summary>
    static SKShader GradientShader(Gradient gradient, Color color, Vector2 size)
    {
        var key = (gradient, color with { A = 1 }, size);
        if (Gradients.Find(key) is { } known) return known;
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(gradient.Angle));
        Vector2 reach = new Vector2(cos, sin) * size / 2, from = size / 2 - reach, to = size / 2 + reach;
        SKColor[] colors = [Tinted(gradient.From, color), Tinted(gradient.To, color)];
        return Gradients.Add(key, SKShader.CreateLinearGradient(from, to, colors, SKShaderTileMode.Clamp));

        static SKColor Tinted(Color c, Color by) => ToSkia(new Color(c.R * by.R, c.G * by.G, c.B * by.B, c.A));
    }

    static void PaintSurface(in Stroke stroke, SKRect rect)
    {
        UseGradient(stroke);
        if (stroke.Fill.Kind == Fill.Radial && stroke.Width > 0)
        {
            var side = Math.Min(rect.Width, rect.Height) - stroke.Width;
            (Brush.IsStroke, Brush.StrokeWidth, Brush.StrokeCap) = (true, stroke.Width, SKStrokeCap.Round);
            var circle = SKRect.Create(rect.MidX - side / 2, rect.MidY - side / 2, side, side);
            _canvas.DrawArc(circle, StartAngle(stroke.Fill), Sweep(stroke.Fill), useCenter: false, Brush);
            return;
        }

        if (stroke.Fill.Kind is not (Fill.Horizontal or Fill.Vertical))
        {
            PaintShape(rect, stroke.Radii);
            return;
        }

        // A round bar is never shorter than its two ends; a circle, which is nothing else, is cut.
        var ends = stroke.Radii.X * 2;
        var part = FilledPart(rect, stroke.Fill, least: ends);
        if (part != rect || ends == 0)
        {
            PaintShape(part, stroke.Radii);
            return;
        }

        _canvas.Save();
        ClipToFill(rect, stroke.Fill);
        PaintShape(rect, stroke.Radii);
        _canvas.Restore();
    }

    static void PaintShape(SKRect rect, Vector4 radii)
    {
        Brush.IsAntialias = radii != default || !Upright;
        if (radii == default) _canvas.DrawRect(rect, Brush);
        else _canvas.DrawRoundRect(Shape(rect, radii), Brush);
    }

    static void PaintBorder(in Stroke stroke, SKRect rect)
    {
        var width = Math.Max(1, MathF.Round(stroke.Width * PixelsPerUnit)) / PixelsPerUnit;
        (Brush.IsStroke, Brush.StrokeWidth) = (true, width);
        rect.Inflate(-width / 2, -width / 2);
        _canvas.DrawRoundRect(Shape(rect, Vector4.Max(default, stroke.Radii - new Vector4(width / 2))), Brush);
    }

    static float StartAngle(FillCut fill) => 90 - 90 * fill.Origin;

    static float Sweep(FillCut fill) => fill.Amount * (fill.Clockwise ? 360 : -360);

    static SKRect FilledPart(SKRect rect, FillCut fill, float least = 0)
    {
        var length = Math.Max(least, fill.Amount * (fill.Kind == Fill.Horizontal ? rect.Width : rect.Height));
        return (fill.Kind, fill.Origin) switch
        {
            (Fill.Horizontal, 0) => rect with { Right = rect.Left + length },
            (Fill.Horizontal, _) => rect with { Left = rect.Right - length },
            (_, 0) => rect with { Top = rect.Bottom - length },
            _ => rect with { Bottom = rect.Top + length }
        };
    }

    static void ClipToFill(SKRect rect, FillCut fill)
    {
        if (fill.Kind != Fill.Radial)
        {
            _canvas.ClipRect(FilledPart(rect, fill), antialias: true);
            return;
        }

        using var slice = new SKPathBuilder();
        slice.MoveTo(rect.MidX, rect.MidY);
        slice.ArcTo(SKRect.Inflate(rect, rect.Width / 2, rect.Height / 2), StartAngle(fill), Sweep(fill), false);
        using var path = slice.Detach();
        _canvas.ClipPath(path, antialias: true);
    }
}
