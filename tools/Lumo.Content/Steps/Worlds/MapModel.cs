using System.Text.Json.Nodes;
using Lumo.Content.Steps.Avatars;

namespace Lumo.Content.Steps.Worlds;

/// <summary>Where the things of a map stand in its model, and how one sits on them.</summary>
sealed class MapModel
{
    /// <summary>Before the word of a seat, the motion of those who sit there.</summary>
    public const string Poses = "object_action_00001_";

    readonly GlbFile _file;
    readonly string _name;
    readonly JsonNode[] _nodes;

    public MapModel(string path)
    {
        _name = Path.GetFileNameWithoutExtension(path);
        if (!File.Exists(path)) throw new FormatException($"{_name} has no model yet, so run '{Command}'");
        _file = GlbFile.Open(path);
        _nodes = _file["nodes"];
    }

    /// <summary>The one thing of a model that comes and goes.</summary>
    public JsonNode Single => _nodes.First(IsElement);

    /// <summary>The thing of a line of the layout, which may have changed since the model was made.</summary>
    public (JsonNode Node, Vector3 Place, float Turn) Find(TableLine thing)
    {
        var node = Array.Find(_nodes, node => GlbFile.NameOf(node) == thing[1] && IsElement(node));
        if (node == null) throw Outdated(thing, "it is not in the model");

        var (place, turn) = (PlaceOf(node), TurnOf(node));
        if (Vector2.Distance(new(place.X, place.Z), SpotOf(thing)) > 0.01f) throw Outdated(thing, "it has been moved");
        var turned = MathF.IEEERemainder(turn - TurnOf(thing), 360);
        if (MathF.Abs(turned) > 0.1f) throw Outdated(thing, "it has been turned");
        var seats = SeatsOf(node).Select(seat => PoseOf(seat)[Poses.Length..]).ToList();
        var fits = thing.Has("seats") ? seats.SequenceEqual(thing["seats"].Split(','))
            : seats.Count == (thing[0] is "Collection" or "Facility" ? thing.Int("min") : 0);
        if (!fits) throw Outdated(thing, "its seats have changed");

        return (node, place, turn);
    }

    public IEnumerable<JsonNode> ChildrenOf(JsonNode node) =>
        (node["children"]?.AsArray() ?? []).Select(index => _nodes[(int)index!]);

    public JsonNode ChildOf(JsonNode node, string name) =>
        ChildrenOf(node).First(child => GlbFile.NameOf(child) == name);

    public IEnumerable<JsonNode> SeatsOf(JsonNode node) =>
        ChildrenOf(node).Where(child => child["extras"]?["interactionObjectID"] != null);

    public static string PoseOf(JsonNode seat) => (string)seat["extras"]!["pose"]!;

    /// <summary>Models are mirrored when they are read.</summary>
    public static Vector3 PlaceOf(JsonNode node) =>
        node["translation"] is { } place ? WalkGrid.Mirrored(Corner(place)) : Vector3.Zero;

    public static float TurnOf(JsonNode node) => node["rotation"] is { } turn
        ? MathF.Round(-2 * float.RadiansToDegrees(MathF.Atan2((float)turn[1]!, (float)turn[3]!)), 2)
        : 0;

    /// <summary>What comes and goes is not in the model, but stands on its ground.</summary>
    public (Vector3 Place, float Turn) Stand(TableLine thing)
    {
        var spot = SpotOf(thing);
        var (points, triangles) = Ground();
        var height = triangles.Chunk(3)
            .Max(corners => WalkGrid.HeightOf(points[corners[0]], points[corners[1]], points[corners[2]], spot));
        return height > float.NegativeInfinity
            ? (new(spot.X, MathF.Round(height, 2), spot.Y), TurnOf(thing))
            : throw thing.Fault($"there is no ground below {thing[1]}");
    }

    /// <summary>The corners of the box round a mesh, as it is in the file.</summary>
    public (Vector3 Low, Vector3 High) BoundsOf(JsonNode node)
    {
        var accessors = _file["accessors"];
        var places = _file["meshes"][(int)node["mesh"]!]["primitives"]!.AsArray()
            .Select(primitive => accessors[(int)primitive!["attributes"]!["POSITION"]!]).ToList();
        return (places.Select(place => Corner(place["min"]!)).Aggregate(Vector3.Min),
            places.Select(place => Corner(place["max"]!)).Aggregate(Vector3.Max));
    }

    string Command => ArtCommand.Line($"maps {_name}");

    static bool IsElement(JsonNode node) => node["extras"]?["element"] != null;

    static Vector2 SpotOf(TableLine thing) => new(thing.Parse<float>(thing[2]), thing.Parse<float>(thing[3]));

    /// <summary>Cabins look where they go: to=X:Z:Y.</summary>
    static float TurnOf(TableLine thing)
    {
        if (!thing.Has("to")) return thing.Fields.Length > 5 ? thing.Parse<float>(thing[4]) : 0;
        var ahead = Array.ConvertAll(thing["to"].Split(':'), thing.Parse<float>);
        return float.RadiansToDegrees(MathF.Atan2(ahead[0] - SpotOf(thing).X, ahead[1] - SpotOf(thing).Y));
    }

    static Vector3 Corner(JsonNode numbers) => new((float)numbers[0]!, (float)numbers[1]!, (float)numbers[2]!);

    ContentFault Outdated(TableLine thing, string why) =>
        thing.Fault($"{thing[1]}: {why}, so run '{Command}'");

    (Vector3[] Points, int[] Triangles) Ground()
    {
        var walk = _nodes.First(node => GlbFile.NameOf(node) == "Walk");
        var mesh = _file["meshes"][(int)walk["mesh"]!]["primitives"]![0]!;
        var points = _file.Read<Vector3>((int)mesh["attributes"]!["POSITION"]!);
        return ([.. points.Select(WalkGrid.Mirrored)],
            [.. _file.Read<ushort>((int)mesh["indices"]!).Select(index => (int)index)]);
    }
}
