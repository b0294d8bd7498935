using System.Diagnostics;

namespace Lumo.Engine;

internal enum FramePart { Code, Layout, Stage, Interface, Show }

/// <summary>
/// Where the time of a frame goes. The setting <c>render.showStats</c> shows the averages in a corner of the screen.
/// </summary>
internal static class FrameStats
{
    const double Period = 0.5;
    const float Margin = 16, FontSize = 28;

    static readonly double[] Spent = new double[Enum.GetValues<FramePart>().Length];
    static long _mark, _periodStart, _drawnBefore, _trianglesBefore;
    static int _frames;
    static bool _shown;
    static TextBlock? _text;
    static Vector2 _textSize;

    public static void Open()
    {
        (_shown, _text) = (Settings.Get("render.showStats", false), null);
        BeginPeriod();
    }

    public static void BeginFrame()
    {
        if (!_shown) return;
        if (_frames > 0 && Stopwatch.GetElapsedTime(_periodStart).TotalSeconds >= Period) Summarise();
        _frames++;
        _mark = Stopwatch.GetTimestamp();
    }

    /// <summary>What has passed since the last call belongs to this part.</summary>
    public static void End(FramePart part)
    {
        if (!_shown) return;
        var now = Stopwatch.GetTimestamp();
        Spent[(int)part] += Stopwatch.GetElapsedTime(_mark, now).TotalMilliseconds;
        _mark = now;
    }

    public static void AddTo(DrawList list)
    {
        if (_text == null) return;
        var ground = new Stroke
        {
            Matrix = new Matrix3x2(1, 0, 0, -1, Margin, Screen.Height - Margin),
            Size = _textSize + new Vector2(2 * Margin),
            Radii = new Vector4(Margin),
            Color = new Color(0, 0, 0, 0.7f),
            Clip = -1
        };
        list.Add(ground);
        list.Add(ground with
        {
            Kind = StrokeKind.Text,
            Source = _text,
            Color = Color.White,
            Align = Align.MiddleCenter
        });
    }

    static void Summarise()
    {
        var seconds = Stopwatch.GetElapsedTime(_periodStart).TotalSeconds;
        var times = Enum.GetValues<FramePart>().Select(part => $"{part} {Spent[(int)part] / _frames:0.0}");
        long drawn = Compositor.FramesDrawn - _drawnBefore, triangles = ShotPainter.TrianglesDrawn - _trianglesBefore;
        var counts = $"{_frames / seconds:0} frames/s · {drawn / seconds:0} drawn · {triangles / _frames:N0} triangles";
        var shaped = ShapedText.Of($"{counts}\n{string.Join(" · ", times)} ms", Font.Regular, FontSize, tags: false);
        List<BrokenLine> lines = [];
        var rules = new LineRules(Screen.Width, Screen.Height, Wrap: true, MaxLines: 0, Dots: false, Spacing: 0);
        _textSize = LineBreaker.Break(shaped, rules, lines);
        _text = new TextBlock(shaped, lines, null);
        BeginPeriod();
    }

    static void BeginPeriod()
    {
        Array.Clear(Spent);
        (_frames, _periodStart) = (0, Stopwatch.GetTimestamp());
        (_drawnBefore, _trianglesBefore) = (Compositor.FramesDrawn, ShotPainter.TrianglesDrawn);
    }
}
