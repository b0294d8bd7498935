namespace Lumo;

/// <summary>The part of the rendered picture that a photo keeps, in pixels from the lower left corner.</summary>
public readonly record struct PhotoCrop(int X, int Y, int Width, int Height)
{
    const int HalfMargin = 90, HeadSide = 600, SuitMargins = 980;

    public static PhotoCrop Of(PhotoType type, int width, int height, Vector2 screen)
    {
        var head = Math.Min(width, HeadSide);
        var shown = Math.Min(width, (int)(screen.X * height / screen.Y));
        return type switch
        {
            PhotoType.Whole => new((width - shown) / 2, 0, shown, height),
            PhotoType.Half => Square(width - 2 * HalfMargin, height / 4),
            PhotoType.Head => Square(head, Math.Min(height - head, height / 5 * 2)),
            PhotoType.ClothesSuit => Square(height - SuitMargins, SuitMargins / 2),
            _ => new(0, 0, width, height),
        };

        PhotoCrop Square(int side, int y) => new((width - side) / 2, y, side, side);
    }
}
