using SkiaSharp;

namespace Lumo.Server.Storage;

/// <summary>The sign in the lower right corner of copies that leave the program.</summary>
internal sealed class Mark(string file) : IDisposable
{
    const float ShareOfWidth = 0.24f, Margin = 0.02f;
    const int Quality = 92;

    readonly SKBitmap _mark = SKBitmap.Decode(file);

    public void Dispose() => _mark.Dispose();

    /// <summary>False when the picture cannot be read, or is too large to.</summary>
    public bool DrawInto(string picture, string target)
    {
        if (!PictureSize.IsSound(picture)) return false;

        using var codec = SKCodec.Create(picture);
        using var bitmap = codec == null ? null : SKBitmap.Decode(codec);
        if (bitmap == null) return false;

        Draw(bitmap);
        Save(bitmap, codec!.EncodedFormat, target);
        return true;
    }

    /// <summary>Writes an empty picture of this one's size with nothing but the mark.</summary>
    public void DrawOnSheetLike(string picture, string target)
    {
        var size = SKBitmap.DecodeBounds(picture);
        using var sheet = new SKBitmap(size.Width, size.Height);
        sheet.Erase(SKColors.Transparent);
        Draw(sheet);
        Save(sheet, SKEncodedImageFormat.Png, target);
    }

    static void Save(SKBitmap bitmap, SKEncodedImageFormat format, string target)
    {
        // What a full disk throws would end the program if the encoder had to write.
        using var picture = bitmap.Encode(format, Quality);
        using var file = File.Create(target);
        picture.SaveTo(file);
    }

    void Draw(SKBitmap bitmap)
    {
        using var canvas = new SKCanvas(bitmap);
        var (width, margin) = (bitmap.Width * ShareOfWidth, bitmap.Width * Margin);
        var height = width * _mark.Height / _mark.Width;
        var place = SKRect.Create(bitmap.Width - width - margin, bitmap.Height - height - margin, width, height);
        using var image = SKImage.FromBitmap(_mark);
        canvas.DrawImage(image, place, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
    }
}
