using System.Text.Json.Nodes;
using System.Xml.Linq;
using SharpGLTF.Validation;
using Gltf = SharpGLTF.Schema2;

namespace Lumo.Engine;

/// <summary>Reads a clip: the first animation of a binary glTF file, or curves written in XML.</summary>
static class ClipFile
{
    public static Func<EngineObject?> Read(AssetFile file)
    {
        var model = Gltf.ModelRoot.ParseGLB(file.Bytes, new Gltf.ReadSettings { Validation = ValidationMode.Skip });
        var clip = Read(model.LogicalAnimations[0]);
        return () => clip;
    }

    public static AnimClip Read(Gltf.Animation source)
    {
        var turns = Sets(source, Gltf.PropertyPath.rotation, Rotations);
        var moves = Sets(source, Gltf.PropertyPath.translation, Places);
        var clip = new AnimClip
        {
            Name = source.Name ?? "",
            Length = turns.Concat(moves).Select(set => set.Times[^1]).DefaultIfEmpty().Max(),
            Loop = (bool?)source.Extras?["loop"] ?? false,
            HipsHeight = (float?)source.Extras?["hips"] ?? 0,
            Turns = turns,
            Moves = moves,
            Curves = [.. (source.Extras?["curves"]?.AsObject() ?? []).Select(pair => Linear(pair.Key, pair.Value!))],
        };
        clip.Events.AddRange((source.Extras?["events"]?.AsArray() ?? []).Select(
            row => new ClipEvent { Time = (float)row![0]!, Method = (string)row[1]!, Text = (string?)row[2] ?? "" }));
        return clip;
    }

    public static AnimClip Read(XElement root, AssetFile file)
    {
        ClipCurve[] curves =
            [.. root.Elements("Curve").Select(Written), .. root.Elements("Pictures").Select(e => Pictures(e, file))];
        var lastKey = curves.SelectMany(curve => curve.Curve.Keys).Select(key => key.Time).DefaultIfEmpty().Max();
        var clip = new AnimClip
        {
            Name = root.Text("Name") ?? "",
            Length = root.Number("Length", lastKey),
            Loop = root.Flag("Loop"),
            Curves = curves,
        };
        clip.Events.AddRange(root.Elements("Event").Select(
            e => new ClipEvent { Time = e.Number("At", 0), Method = e.Required("Call"), Text = e.Text("Text") ?? "" }));
        return clip;
    }

    static ClipCurve Written(XElement e) =>
        new(CurveTarget.Named(e.Required("Of")), ValueText.Curve(e.Required("Keys")), Returns: false);

    static ClipCurve Pictures(XElement e, AssetFile file)
    {
        var sprites = Array.ConvertAll(ValueText.Words(e.Required("Src")), name => file.Require(typeof(Sprite), name));
        var rate = e.Number("Rate", 12);
        var index = new Curve(new(0, 0, rate, rate), new(sprites.Length / rate, sprites.Length, rate, rate));
        return new ClipCurve(CurveTarget.Named(e.Text("Of") ?? "Image.Sprite"), index, Returns: false, sprites);
    }

    static ClipCurve Linear(string target, JsonNode pairs)
    {
        float[][] rows = [.. pairs.AsArray().Select(number => (float)number!).Chunk(2).DistinctBy(row => row[0])];
        return new ClipCurve(CurveTarget.Named(target), ValueText.Curve(rows), Returns: true);
    }

    static TrackSet[] Sets(
        Gltf.Animation source, Gltf.PropertyPath path,
        Func<Gltf.AnimationChannel, (float Time, Vector4 Value)[]> keysOf)
    {
        var sameTimes = EqualityComparer<float[]>.Create((a, b) => a.AsSpan().SequenceEqual(b), times => times.Length);
        return
        [
            .. source.Channels.Where(channel => channel.TargetNodePath == path)
                .Select(channel => (Name: NameIds.Get(channel.TargetNode.Name), Keys: keysOf(channel)))
                .GroupBy(track => Array.ConvertAll(track.Keys, key => key.Time), sameTimes)
                .Select(set => new TrackSet([.. set.Select(track => track.Name)], set.Key,
                    [.. set.Key.SelectMany((_, row) => set.Select(track => track.Keys[row].Value))])),
        ];
    }

    static (float, Vector4)[] Places(Gltf.AnimationChannel channel) =>
        [.. channel.GetTranslationSampler().GetLinearKeys()
            .Select(k => (k.Key, ModelFile.Mirrored(k.Value).AsVector4()))];

    static (float, Vector4)[] Rotations(Gltf.AnimationChannel channel)
    {
        (float Time, Vector4 Value)[] keys =
            [.. channel.GetRotationSampler().GetLinearKeys()
                .Select(k => (k.Key, ModelFile.Mirrored(k.Value).AsVector4()))];
        for (var i = 1; i < keys.Length; i++)
        {
            if (Vector4.Dot(keys[i - 1].Value, keys[i].Value) < 0) keys[i].Value = -keys[i].Value;
        }

        return keys;
    }
}
