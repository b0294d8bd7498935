using SkiaSharp;

namespace Lumo.Engine;

internal static partial class Painter
{
    static readonly Cache<SKColor, SKColorFilter> Tints = new(64);
    static readonly Cache<(Vector2 Size, Vector4 Radii, float Blur), SKImage> Shadows = new(32);

    static readonly SKSamplingOptions Shrinking = new(SKFilterMode.Linear, SKMipmapMode.Linear),
        ShrinkingInSoftware = new(SKFilterMode.Linear, SKMipmapMode.Nearest);

    static void PaintPicture(in Stroke stroke, SKRect rect)
    {
        var texture = (Texture)stroke.Source!;
        if (!texture.Alive || stroke.Part.Width == 0 || stroke.Part.Height == 0) return;
        var (image, sampling) = (texture.Image, SamplingOf(texture));
        var top = texture.Height - stroke.Part.Y - stroke.Part.Height;
        var part = SKRect.Create(stroke.Part.X, top, stroke.Part.Width, stroke.Part.Height);
        var tint = Brush.Color.WithAlpha(255);
        if (tint != SKColors.White)
        {
            Brush.ColorFilter = Tints.Find(tint)
                ?? Tints.Add(tint, SKColorFilter.CreateBlendMode(tint, SKBlendMode.Modulate));
        }
        Brush.IsAntialias = !Upright;

        if (stroke.Mode == PictureMode.Fit)
        {
            var scale = Math.Min(rect.Width / Math.Abs(part.Width), rect.Height / Math.Abs(part.Height));
            rect = Centred(rect, part, scale);
        }
        if (stroke.Mode == PictureMode.Cover) part = Cropped(part, rect);
        var withSlack = SKRect.Create(-0.5f, -0.5f, texture.Width + 1, texture.Height + 1);
        var repeats = part.Width < 0 || part.Height < 0 || !withSlack.Contains(part);
        if (stroke.Mode == PictureMode.Tile || repeats || stroke.Gradient != null)
        {
            PaintThroughShader(stroke, image, sampling, part, rect);
            return;
        }

        _canvas.Save();
        if (stroke.Radii != default) ClipTo(rect, stroke.Radii);
        if (stroke.Mode == PictureMode.Slice) PaintNine(image, part, stroke.Slices, rect, withMiddle: true);
        else PaintPart(image, sampling, part, rect);
        _canvas.Restore();
    }

    // Skia makes the mipmaps that a texture lacks, but only once: a film would stand at its first frame.
    static SKSamplingOptions SamplingOf(Texture texture) =>
        !texture.HasMipmaps ? Smooth : Display.Software ? ShrinkingInSoftware : Shrinking;

    /// <summary>
    /// Draws the whole picture behind a clip: a source rectangle would be sampled strictly, without mipmaps and slowly.
    /// </summary>
    static void PaintPart(SKImage image, SKSamplingOptions sampling, SKRect part, SKRect rect)
    {
        float x = rect.Width / part.Width, y = rect.Height / part.Height;
        var whole = SKRect.Create(
            rect.Left - part.Left * x, rect.Top - part.Top * y, image.Width * x, image.Height * y);
        if (whole != rect) _canvas.ClipRect(rect, antialias: !Upright);
        _canvas.DrawImage(image, whole, sampling, Brush);
    }

    /// <summary>The rare cases: tiles, mirrored and repeated parts, gradients.</summary>
    static void PaintThroughShader(
        in Stroke stroke, SKImage image, SKSamplingOptions sampling, SKRect part, SKRect rect)
    {
        var (x, y) = stroke.Mode == PictureMode.Tile ? (1, 1) : (rect.Width / part.Width, rect.Height / part.Height);
        var place = SKMatrix.CreateScaleTranslation(x, y, rect.Left - part.Left * x, rect.Bottom - part.Bottom * y);
        using var picture = image.ToShader(SKShaderTileMode.Repeat, SKShaderTileMode.Repeat, sampling, place);
        using var shaded = stroke.Gradient is { } gradient
            ? SKShader.CreateCompose(picture, GradientShader(gradient, Color.White, stroke.Size), SKBlendMode.Modulate)
            : null;
        Brush.Shader = shaded ?? picture;
        PaintShape(rect, stroke.Radii);
    }

    static SKRect Centred(SKRect around, SKRect shape, float scale)
    {
        float width = Math.Abs(shape.Width) * scale, height = Math.Abs(shape.Height) * scale;
        return SKRect.Create(around.MidX - width / 2, around.MidY - height / 2, width, height);
    }

    /// <summary>The middle of a part in the shape of the rectangle; a mirrored part stays mirrored.</summary>
    static SKRect Cropped(SKRect part, SKRect rect)
    {
        var scale = Math.Min(Math.Abs(part.Width) / rect.Width, Math.Abs(part.Height) / rect.Height);
        var width = MathF.CopySign(rect.Width * scale, part.Width);
        var height = MathF.CopySign(rect.Height * scale, part.Height);
        return SKRect.Create(part.MidX - width / 2, part.MidY - height / 2, width, height);
    }

    static void PaintNine(SKImage image, SKRect part, Edges edges, SKRect rect, bool withMiddle)
    {
        var x = Math.Min(1, rect.Width / Math.Max(1, edges.Left + edges.Right));
        var y = Math.Min(1, rect.Height / Math.Max(1, edges.Top + edges.Bottom));
        ReadOnlySpan<float> fromX = [part.Left, part.Left + edges.Left, part.Right - edges.Right, part.Right];
        ReadOnlySpan<float> fromY = [part.Top, part.Top + edges.Top, part.Bottom - edges.Bottom, part.Bottom];
        ReadOnlySpan<float> toX = [rect.Left, rect.Left + edges.Left * x, rect.Right - edges.Right * x, rect.Right];
        ReadOnlySpan<float> toY = [rect.Top, rect.Top + edges.Top * y, rect.Bottom - edges.Bottom * y, rect.Bottom];
        Brush.IsAntialias = false;
        for (var cell = 0; cell < 9; cell++)
        {
            var (row, column) = Math.DivRem(cell, 3);
            if (cell == 4 && !withMiddle) continue;
            var from = new SKRect(fromX[column], fromY[row], fromX[column + 1], fromY[row + 1]);
            var to = new SKRect(toX[column], toY[row], toX[column + 1], toY[row + 1]);
            _canvas.DrawImage(image, from, to, Smooth, Brush);
        }
    }

    /// <summary>The shadow of the smallest shape with these corners, stretched in the middle.</summary>
    static void PaintShadow(in Stroke stroke)
    {
        var reach = MathF.Ceiling(stroke.Width * 3);
        var largestRadius =
            Math.Max(Math.Max(stroke.Radii.X, stroke.Radii.Y), Math.Max(stroke.Radii.Z, stroke.Radii.W));
        var corner = MathF.Ceiling(largestRadius + stroke.Width * 2);
        var least = new Vector2(corner * 2 + 2);
        var size = Vector2.Min(Vector2.Round(stroke.Size / 2, MidpointRounding.ToPositiveInfinity) * 2, least);
        var radii = Vector4.Round(stroke.Radii);
        var key = (size, radii, stroke.Width);
        var image = Shadows.Find(key) ?? Shadows.Add(key, DrawShadow(size, radii, stroke.Width, reach));
        int x = image.Width / 2 - 1, y = image.Height / 2 - 1;
        var rect = new SKRect(-reach, -reach, stroke.Size.X + reach, stroke.Size.Y + reach);
        var withMiddle = !stroke.Cut || size != least;
        PaintNine(image, SKRect.Create(image.Width, image.Height), new Edges(x, x, y, y), rect, withMiddle);
    }

    static SKImage DrawShadow(Vector2 size, Vector4 radii, float blur, float reach)
    {
        var whole = size + new Vector2(2 * reach);
        using var surface = SKSurface.Create(new SKImageInfo((int)whole.X, (int)whole.Y, SKColorType.Alpha8));
        using var filter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, blur);
        using var paint = new SKPaint { IsAntialias = true, MaskFilter = filter };
        surface.Canvas.DrawRoundRect(Shape(SKRect.Create(reach, reach, size.X, size.Y), radii), paint);
        return surface.Snapshot();
    }

    static void PaintIcon(IconShapes icon, Vector2 centre, float side)
    {
        const int SharpUpTo = 96, Largest = 1024, SizeStep = 16;
        var pixels = Math.Clamp((int)MathF.Round(side * PixelsPerUnit), 1, Largest);
        var evenlyScaled = Math.Abs(Math.Abs(_matrix.M11) - Math.Abs(_matrix.M22)) < 0.01f;
        var sharp = Upright && evenlyScaled && pixels <= SharpUpTo;
        if (sharp)
        {
            var corner = Vector2.Transform(centre, _matrix) - new Vector2(pixels / 2f);
            centre += (Vector2.Round(corner) - corner) / new Vector2(_matrix.M11, _matrix.M22);
            side = pixels / PixelsPerUnit;
        }
        else
        {
            // Steps keep an icon that grows or turns from being drawn anew in each frame.
            pixels = (pixels + SizeStep - 1) / SizeStep * SizeStep;
        }

        Brush.IsAntialias = false;
        var rect = SKRect.Create(centre.X - side / 2, centre.Y - side / 2, side, side);
        _canvas.DrawImage(icon.Picture(pixels, Brush.Color), rect, sharp ? default : Smooth, Brush);
    }
}
