/*
 * Draws the feed directly with Skia, as the yardstick for the engine's version. The constructor
 * shapes texts and fetches images ahead of time, so that Draw does little more than issue drawing
 * calls for the posts in view. DrawPost has the positions written out that the layout in Feed
 * arrives at, so a change to the cell there has to be repeated here.
 */
using SkiaSharp;

namespace Lumo.Benchmarks.Frames;

/// <summary>The same picture as <see cref="Feed"/> with nothing but Skia calls, all texts shaped beforehand.</summary>
sealed class FeedByHand
{
    readonly Post[] _posts;
    readonly (SKTextBlob Name, SKTextBlob[] Lines, SKTextBlob Likes)[] _texts;
    readonly SKTextBlob _follow = Blob("Follow", Font.Regular);
    readonly SKImage[] _icons = [.. Post.Icons.Select(shapes => new IconShapes(shapes).Picture(28, SKColors.White))];
    readonly SKPaint _ink = Paint(Post.Ink), _soft = Paint(Post.Soft), _accent = Paint(Post.Accent);
    readonly SKRoundRect _shape = new();

    public FeedByHand(Post[] posts)
    {
        _posts = posts;
        _texts = [.. posts.Select(post => (
            Blob(post.Name, Font.Bold),
            post.Lines.Select(line => Blob(line, Font.Regular)).ToArray(),
            Blob(post.Likes, Font.Regular)))];
        // Reading the images here moves any work of a first access out of the timed frames.
        foreach (var post in posts) _ = (post.Portrait.Image, post.Picture.Image);
    }

    public RenderTexture Target { get; } = new(Display.Size.Width, Display.Size.Height, TextureForm.Color8);

    public void Draw(float position)
    {
        var canvas = Target.Surface.Canvas;
        // The engine draws between two calls of Draw, so Skia must not rely on the graphics state
        // it remembers.
        Display.Skia.ResetContext();
        canvas.Clear(SKColors.White);
        // At position 2500 the first post is 2, drawn from y = -500, and the loop ends with the
        // first post that starts below the screen. Positions must not be negative, or the index
        // would be too.
        var first = (int)(position / Post.Height);
        for (var i = first; i < _posts.Length && i * Post.Height < position + Screen.Height; i++)
        {
            canvas.Save();
            // Comes before Translate, so that all later distances are in units of the screen and
            // not in pixels of the target.
            canvas.Scale((float)Target.Width / Screen.Width);
            canvas.Translate(Post.Margin, i * Post.Height - position);
            DrawPost(canvas, i);
            canvas.Restore();
        }

        Display.Skia.Flush();
    }

    static SKPaint Paint(Color color) => new() { Color = Painter.ToSkia(color), IsAntialias = true };

    static SKTextBlob Blob(string text, Font font) => SKTextBlob.Create(
        text, new SKFont(font.Typeface, 36) { Subpixel = true, LinearMetrics = true, Hinting = SKFontHinting.None })!;

    void DrawPost(SKCanvas canvas, int index)
    {
        var (name, lines, likes) = _texts[index];
        DrawPicture(canvas, _posts[index].Portrait, SKRect.Create(0, 24, Post.PortraitSide, Post.PortraitSide), 48);
        // 120 is the portrait's 96 plus a gap of 24; 856 below is 1016 - 160, the place of the
        // button. Texts are placed by their baseline, not their top.
        canvas.DrawText(name, 120, 85, _ink);
        canvas.DrawRoundRect(856, 36, 160, 72, 36, 36, _soft);
        canvas.DrawText(_follow, 881, 85, _accent);
        for (var i = 0; i < lines.Length; i++) canvas.DrawText(lines[i], 0, Post.TextTop + 35 + 43 * i, _ink);
        DrawPicture(canvas, _posts[index].Picture, SKRect.Create(0, Post.PictureTop, 1016, Post.PictureHeight), 24);
        for (var i = 0; i < _icons.Length; i++)
        {
            canvas.DrawImage(_icons[i], SKRect.Create(i * 240, Post.BarTop, 56, 56), SKSamplingOptions.Default, _ink);
            canvas.DrawText(likes, i * 240 + 72, Post.BarTop + 41, _ink);
        }
    }

    void DrawPicture(SKCanvas canvas, Texture picture, SKRect rect, float radius)
    {
        // One shape is reused for all pictures, which saves an allocation for each; it has to be
        // set before it is used as a clip.
        _shape.SetRect(rect, radius, radius);
        canvas.Save();
        canvas.ClipRoundRect(_shape, antialias: true);
        canvas.DrawImage(picture.Image, rect, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Nearest));
        canvas.Restore();
    }
}
