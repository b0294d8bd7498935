using System.Xml.Linq;

namespace Lumo.Engine;

/// <summary>Reads a graph. Its clips stand inside it or are assets beside it.</summary>
sealed class AnimGraphFile
{
    readonly AssetFile _file;
    readonly List<AnimParam> _parameters = [];
    readonly Dictionary<int, float> _firstValues = [];
    readonly Dictionary<string, AnimClip> _ownClips;

    AnimGraphFile(XElement root, AssetFile file)
    {
        _file = file;
        _ownClips = root.Elements(nameof(AnimClip)).ToDictionary(e => e.Required("Name"), e => ClipFile.Read(e, file));
        foreach (var element in root.Elements())
        {
            if (!Enum.TryParse<ParamKind>(element.Name.LocalName, out var kind)) continue;
            var name = element.Required("Name");
            _parameters.Add(new AnimParam(name, kind));
            _firstValues[NameIds.Get(name)] =
                kind == ParamKind.Float ? element.Number("Value", 0) : element.Flag("Value") ? 1 : 0;
        }
    }

    public static AnimGraph Read(XElement root, AssetFile file)
    {
        var reader = new AnimGraphFile(root, file);
        return new AnimGraph(
            [.. reader._parameters], reader._firstValues, [.. root.Elements("Layer").Select(reader.Layer)]);
    }

    AnimLayer Layer(XElement element)
    {
        var name = element.Required("Name");
        var all = element.Elements("State").Select(State).ToList();
        if (all.Count == 0) throw new MarkupException($"The layer {name} has no state.");
        var states = all.ToDictionary(state => state.Name);
        foreach (var state in all) states[$"{name}.{state.Name}"] = state;

        foreach (var go in element.Elements("Go"))
        {
            var conditions = Array.ConvertAll(ValueText.Words(go.Text("On") ?? ""), Condition);
            var way = new AnimTransition(Named(go.Required("To")), conditions, go.Flag("End"), go.Number("Fade", 0));
            var from = go.Required("From") == "*"
                ? all.Where(state => state.Name != way.To.Name || conditions.Any(condition => condition.Trigger))
                : ValueText.Words(go.Required("From")).Select(Named);
            foreach (var state in from) state.Ways.Add(way);
        }

        return new AnimLayer(element.Number("Weight", 1), element.Text("Mask"), all[0], states);

        AnimState Named(string state) =>
            states.GetValueOrDefault(state) ?? throw new MarkupException($"The layer {name} has no state {state}.");
    }

    AnimState State(XElement element)
    {
        var name = element.Required("Name");
        var motion = element.Element("Blend") is { } blend ? Motion(blend)
            : element.Text("Clip") is { } clip ? Single(Clip(clip))
            : Single(Own(name).OrNull() ?? new AnimClip { Name = name });
        return new AnimState(name, motion, Optional("Speed"), Optional("Repeat"));

        int Optional(string attribute) => element.Text(attribute) is { } parameter ? Parameter(parameter) : 0;
    }

    AnimMotion Motion(XElement element)
    {
        if (element.Name != "Blend") return Single(Clip(element.Required("Name")));
        var (at, parts) = (element.Numbers("At"), element.Elements().Select(Motion).ToArray());
        if (at.Length == 0 || at.Length != parts.Length || !at.SequenceEqual(at.Distinct().Order()))
            throw new MarkupException("A blend needs one rising value in At for each of its parts.");
        return new AnimMotion(null, Parameter(element.Required("By")), at, parts);
    }

    static AnimMotion Single(AnimClip clip) => new(clip, 0, [], []);

    AnimClip? Own(string name) => _ownClips.GetValueOrDefault(name);

    AnimClip Clip(string name) => Own(name).OrNull() ?? (AnimClip)_file.Require(typeof(AnimClip), name);

    AnimCondition Condition(string text)
    {
        if (text.IndexOfAny(['<', '>']) is >= 0 and var sign)
            return new(Parameter(text[..sign]), text[sign] == '>', ValueText.Number(text[(sign + 1)..]), false);
        var name = text.TrimStart('!');
        return new AnimCondition(
            Parameter(name), name == text, 0.5f, _parameters.Contains(new(name, ParamKind.Trigger)));
    }

    int Parameter(string name) => _parameters.Exists(parameter => parameter.Name == name)
        ? NameIds.Get(name)
        : throw new MarkupException($"There is no parameter {name}.");
}
