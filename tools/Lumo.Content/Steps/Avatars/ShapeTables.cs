using System.Text.RegularExpressions;
using Lumo.Content.Building;

namespace Lumo.Content.Steps.Avatars;

/// <summary>The sliders of shapes.txt, and the keyframe, mapping and limit tables made of them.</summary>
sealed partial class ShapeTables
{
    const string Table = "avatar/shapes.txt";
    const int Keyframes = 25, Channels = 9;

    /// <summary>To the client a body's limit of 0 is none, and an avatar from elsewhere could be a giant.</summary>
    const float LowestLimit = 0.001f;

    // The sets of tables: whose sliders, how the names end, how many sliders the client counts.
    static readonly (string Set, string Ending, int Count)[] Sets =
        [("body", "_json", 59), ("body", "_male_json", 59), ("head", "_json", 52)];

    readonly List<Slider> _sliders = [];
    readonly List<Move> _moves = [];

    /// <param name="Set">"body" or "head".</param>
    public sealed record Slider(string Set, int Index, string Region, float Rest, float Min, float Max);

    // Channel: place x y z, turn x y z, scale x y z.
    sealed record Move(Slider Slider, string Variable, int Channel, double Change);

    public ShapeTables(ContentPlan plan) => plan.EachLine(Table, Read);

    public IReadOnlyList<Slider> Sliders => _sliders;

    public void Publish(ContentPlan plan)
    {
        foreach (var (set, ending, count) in Sets)
        {
            var moves = _moves.FindAll(move => move.Slider.Set == set);
            Put($"{set}vardata{ending}", moves.GroupBy(move => move.Variable).Select(variable => new
            {
                name = variable.Key,
                data = Enumerable.Range(0, Keyframes).Select(frame => Keyframe(variable, ShareOf(frame))),
            }));
            var mappings = moves.GroupBy(move => (move.Slider.Index, move.Variable));
            Put($"{set}varmapping{ending}", mappings.Select(mapping => new
            {
                controlIndex = mapping.Key.Index,
                usage = Enumerable.Range(0, Channels).Select(channel => mapping.Any(move => move.Channel == channel)),
                varName = mapping.Key.Variable,
            }));
            Put($"{set}varlimit{ending}", Enumerable.Range(0, count)
                .Select(index => _sliders.Find(slider => slider.Set == set && slider.Index == index))
                .Select(slider => new { min = Math.Max(slider?.Min ?? 0, LowestLimit), max = slider?.Max ?? 1 }));
        }

        void Put(string name, object table)
        {
            plan.Publish(plan[Table], Location.Packaged, BundleItem.Json(name, table));
            plan.Preload(plan[Table], name);
        }
    }

    // From -1 in the first keyframe to 1 in the last.
    static double ShareOf(int frame) => frame * 2.0 / (Keyframes - 1) - 1;

    static object Keyframe(IEnumerable<Move> moves, double share)
    {
        double[] values = [0, 0, 0, 0, 0, 0, 1, 1, 1];
        foreach (var move in moves) values[move.Channel] += Math.Round(move.Change * share, 6);
        return new { pos = From(0), rot = From(3), scale = From(6) };

        object From(int first) => new
        {
            x = (float)values[first],
            y = (float)values[first + 1],
            z = (float)values[first + 2],
        };
    }

    void Read(TableLine line)
    {
        var slider = new Slider(line[0], line.Parse<int>(line[1]), line[2], 0.5f, 0, 1);
        if (_sliders.Exists(other => (other.Set, other.Index) == (slider.Set, slider.Index)))
        {
            throw line.Fault("this slider has a line already");
        }

        var words = line[4].Split(' ').ToLookup(word => MoveForm().IsMatch(word));
        foreach (var word in words[false])
        {
            slider = word.Split('=', ',') switch
            {
                ["rest", var rest] => slider with { Rest = line.Parse<float>(rest) },
                ["range", var min, var max] =>
                    slider with { Min = line.Parse<float>(min), Max = line.Parse<float>(max) },
                _ => throw line.Fault($"'{word}' is neither a move nor a field"),
            };
        }
        _sliders.Add(slider);

        foreach (var move in words[true].SelectMany(word => Moves(line, slider, MoveForm().Match(word).Groups)))
        {
            // A variable has one table, and the slider that moved last would win.
            var taken = _moves.Find(other => (other.Variable, other.Channel) == (move.Variable, move.Channel));
            if (taken != null)
            {
                throw line.Fault($"slider {taken.Slider.Index} already moves this channel of {move.Variable}");
            }
            _moves.Add(move);
        }
    }

    static IEnumerable<Move> Moves(TableLine line, Slider slider, GroupCollection parts) =>
        from side in parts["variable"].Value.Contains('*') ? "LR" : "L"
        from axis in parts["axes"].Value
        let channel = "prs".IndexOf(parts["kind"].Value) * 3 + (axis - 'x')
        let mirrored = side == 'R' && channel is 0 or 4 or 5
        select new Move(slider, "Source_" + parts["variable"].Value.Replace('*', side), channel,
            line.Parse<double>(parts["change"].Value) * (mirrored ? -1 : 1));

    [GeneratedRegex(@"^(?<variable>[\w*]+)\.(?<kind>[prs])(?<axes>[xyz]+)=(?<change>.+)$")]
    private static partial Regex MoveForm();
}
