using SkiaSharp;

namespace Lumo.Engine;

/// <summary>
/// The paths of one icon. Paths are slow to draw, so it is drawn once for each size in real pixels and then copied.
/// </summary>
internal sealed class IconShapes
{
    public const float UsualSize = 56;

    const float Grid = 24, LineWidth = 1.8f;

    readonly (SKPath Path, bool Filled, SKColor? Color)[] _shapes;
    readonly Cache<(int Side, SKColor Ink), SKImage> _pictures = new(8);
    readonly bool _inked;

    public IconShapes(string text)
    {
        var shapes = text.Split(';', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
        _shapes = Array.ConvertAll(shapes, Parse);
        Coloured = _shapes.Any(shape => shape.Color != null);
        _inked = _shapes.Any(shape => shape.Color == null);
    }

    /// <summary>Has colours of its own; else its pictures are masks that take the colour of the paint.</summary>
    public bool Coloured { get; }

    /// <summary>Shapes without a colour of their own take the ink.</summary>
    public SKImage Picture(int side, SKColor ink)
    {
        ink = Coloured && _inked ? ink.WithAlpha(255) : SKColors.White;
        var type = Coloured ? SKColorType.Rgba8888 : SKColorType.Alpha8;
        return _pictures.Find((side, ink)) ?? _pictures.Add((side, ink), Draw(side, ink, type));
    }

    /// <summary>For whoever needs the icon as a texture.</summary>
    public Texture ToTexture(int side, Color ink)
    {
        using var image = Draw(side, Painter.ToSkia(ink), SKColorType.Rgba8888);
        using var map = image.PeekPixels();
        var pixels = PixelRows.Flipped(map.GetPixelSpan(), side);
        PixelRows.Unpremultiply(pixels);
        return Texture.FromPixels(side, side, pixels);
    }

    public byte[] ToPng(int side, Color ink)
    {
        using var image = Draw(side, Painter.ToSkia(ink), SKColorType.Rgba8888);
        using var file = image.Encode();
        return file.ToArray();
    }

    SKImage Draw(int side, SKColor ink, SKColorType type)
    {
        using var surface = SKSurface.Create(new SKImageInfo(side, side, type, SKAlphaType.Premul));
        using var paint = new SKPaint
        {
            IsAntialias = true,
            StrokeWidth = LineWidth,
            StrokeCap = SKStrokeCap.Round,
            StrokeJoin = SKStrokeJoin.Round
        };
        surface.Canvas.Scale(side / Grid);
        foreach (var (path, filled, color) in _shapes)
        {
            paint.Color = color ?? ink;
            paint.IsStroke = !filled;
            surface.Canvas.DrawPath(path, paint);
        }

        return surface.Snapshot();
    }

    static (SKPath, bool, SKColor?) Parse(string shape)
    {
        var start = shape.IndexOf('M');
        var path = start < 0 ? null : SKPath.ParseSvgPathData(shape[start..]);
        if (path == null) throw new FormatException($"\"{shape}\" is no path.");
        var filled = false;
        SKColor? own = null;
        foreach (var word in shape[..start].Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            if (word is "fill" or "line") filled = word == "fill";
            else if (word[0] == '#' && Color.TryHex(word[1..], out var color)) own = Painter.ToSkia(color);
            else throw new FormatException($"\"{word}\" is neither fill, line nor a colour.");
        }

        return (path, filled, own);
    }
}
