/*
 * Times the measuring of one label with a known and with an ever new text, and the rebuild of a
 * column of twenty labels, on one shared Bench without output.
 */
using BenchmarkDotNet.Attributes;

namespace Lumo.Benchmarks;

/// <summary>What lists pay for each row that they measure.</summary>
[MemoryDiagnoser]
public class TextBenchmarks
{
    const string Post = "First morning in the harbour town 😀 <color=#FF4B31>@Mira</color> 今天天气真好，一起坐缆车去看灯塔吧！";

    Bench _bench;
    Label _label;
    ColumnGroup _column;
    int _count;

    [GlobalSetup]
    public void Start()
    {
        _bench = new Bench(Output.None);
        _column = new SceneObject("Column", rect: true).Add<ColumnGroup>();
        (_column.Widths, _column.Heights) = (ChildSize.Fill, ChildSize.Preferred);
        _column.Rect.SizeDelta = new Vector2(1016, 0);
        // The field is set anew in each round, so the last of the twenty labels is the one
        // measured.
        for (var i = 0; i < 20; i++) (_label = new SceneObject("Label", _column.Node).Add<Label>()).Text = Post;
    }

    [GlobalCleanup]
    public void Stop() => _bench.Dispose();

    [Benchmark]
    public Vector2 MeasureKnownText() => _label.Measure(Post, 1016);

    /// <summary>
    /// The growing number makes each text a new one, so no earlier result for the same text can
    /// serve. Joining the strings is part of the measured time and memory.
    /// </summary>
    [Benchmark]
    public Vector2 MeasureNewText() => _label.Measure(Post + _count++, 1016);

    [Benchmark]
    public void RebuildTwentyLabels() => Ui.Rebuild(_column.Rect);
}
