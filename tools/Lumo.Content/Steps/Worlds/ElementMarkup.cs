using System.Text.Json.Nodes;
using System.Xml.Linq;
using Lumo.Content.Steps.Avatars;

namespace Lumo.Content.Steps.Worlds;

/// <summary>
/// Writes the components of what people use in a map. The model says where the seats are and how one sits on them, the
/// map file what each thing is.
/// </summary>
sealed class ElementMarkup
{
    const string Machine = "<Use.InteractionVendingController interactionObjectID='1' action='object_vending'/>";

    const string Door = """
        <Use.InteractionDoorController interactionObjectID='1' action='object_door' animation='.'/>
        <Use.ClipPlayer Clips='Door_open, Door_close'/>
        """;

    const string Sparks = """
        <Use.ClipPlayer Default='Spark_on' AutoPlay='true'
            Clips='Spark_on, Spark_off, Spark_to_on, Spark_to_off, Prepare'/>
        """;

    /// <summary>Of what stops people, but no way that is looked for: it may be open when they come there.</summary>
    const int DoorLayer = 14;

    readonly GlbFile _file;
    readonly JsonNode[] _nodes;

    public ElementMarkup(string model)
    {
        _file = GlbFile.Open(model);
        _nodes = _file["nodes"];
    }

    /// <summary>For something that stands in the scene.</summary>
    public string Write(XElement element, IReadOnlyDictionary<int, string> keys)
    {
        var (kind, key) = (element.Name.LocalName, (string)element.Attribute("key")!);
        var node = Array.Find(_nodes, node => GlbFile.NameOf(node) == key && IsElement(node))
            ?? throw new FormatException($"the model has no element {key}");
        var options = $"<Use.ElementOptions asset='.' type='{(kind == "Cable" ? "CableCar" : kind + "Area")}'/>";
        return kind switch
        {
            "Teleporter" => Inside(key, Trigger(node),
                $"<Use.TeleporterElement TeleportTo='{keys[(int)element.Attribute("pair")!]}'/>"),
            "Portal" => Inside(key, options, Trigger(node), $"""
                <Use.PortalElementComponent MapFrame='MapFrame' MapImageFront='MapImageFront'
                    MapImageBack='MapImageBack' iconText='{SignOf(key)}'/>
                """),
            "Match" => Inside(key, options, Trigger(node), "<Use.MatchElementComponent/>"),
            "Door" => Inside(key, options, Trigger(node), "<Use.DoorElementComponent/>", Door) + Leaf(key, node),
            "Cable" => Inside(key, options, "<Use.CableElementComponent/>") + Cabin(key, node),
            "Normal" => Inside(key, options,
                $"<Use.NormalElementComponent firstPerson='{(string?)element.Attribute("firstPerson") ?? "false"}'/>",
                Seats(node).Any() ? "" : Machine) + Places(kind, key, node),
            _ => Inside(key, options, $"<Use.{kind}ElementComponent/>") + Places(kind, key, node),
        };
    }

    /// <summary>For something that does not: a model with one thing to use in it.</summary>
    public string Template(string name) => $"""
        <Model Src="{name}_model" Unpack="true">
          <Use.NormalElementComponent/>
          {Inside(GlbFile.NameOf(_nodes.First(IsElement)), Machine)}
        </Model>
        """;

    /// <summary>The object with the words above a portal.</summary>
    public static string SignOf(string portal) => portal + "_name";

    /// <summary>The asset with the clips of a ride.</summary>
    public static string RideOf(string cable) => cable + "_ride";

    static bool IsElement(JsonNode node) => node["extras"]?["element"] != null;

    static string Inside(string name, params string[] components) =>
        $"<Inside Name='{name}'>{string.Concat(components)}</Inside>";

    IEnumerable<JsonNode> Children(JsonNode node) =>
        (node["children"]?.AsArray() ?? []).Select(index => _nodes[(int)index!]);

    IEnumerable<JsonNode> Seats(JsonNode node) =>
        Children(node).Where(child => child["extras"]?["interactionObjectID"] != null);

    string Places(string kind, string key, JsonNode node) => string.Concat(Seats(node).Select(seat =>
    {
        var (number, pose) = ((int)seat["extras"]!["interactionObjectID"]!, (string)seat["extras"]!["pose"]!);
        var place = $"{key}>{GlbFile.NameOf(seat)}";
        return kind switch
        {
            "Collection" or "Facility" => Inside(place, Trigger(node), Sparks, $"""
                <Use.InteractionCloverController interactionObjectID='{number}' action='object_clover' animation='.'
                    towardsTarget='clover'/>
                """),
            "Chat" => Inside(place, "<Use.AnimationEventController/>",
                $"<Use.InteractionChatController interactionObjectID='{number}' action='{pose}'/>"),
            _ => Inside(place, "<Use.AnimationEventController/>",
                $"<Use.InteractionSeatController interactionObjectID='{number}' action='{pose}'/>"),
        };
    }));

    string Cabin(string key, JsonNode node)
    {
        var cabin = Children(node).First();
        var name = $"{key}>{GlbFile.NameOf(cabin)}";
        var deer = Children(cabin).Select(GlbFile.NameOf).Where(child => child.StartsWith("Deer_")).ToList();
        return Inside(name, $"<Use.Animator Graph='{RideOf(key)}'/>",
                deer.Count > 0
                    ? $"<Use.SleighAnimationController reindeers='{string.Join(", ", deer)}'/>"
                    : "<Use.CableAnimationController/>",
                """
                <Use.InteractionCableController interactionObjectID='1' action='object_action_00001_03'
                    animationController='.'/>
                """)
            + Inside($"{name}>CableSide*", "<Use.AnimationEventController/>")
            + string.Concat(deer.Select(animal => Inside($"{name}>{animal}", "<Use.Animator Graph='Reindeer'/>")));
    }

    /// <summary>What turns when a door opens is solid.</summary>
    string Leaf(string key, JsonNode door)
    {
        var leaf = Children(door).First(child => GlbFile.NameOf(child) == "leaf");
        var accessors = _file["accessors"];
        var places = _file["meshes"][(int)leaf["mesh"]!]["primitives"]!.AsArray()
            .Select(primitive => accessors[(int)primitive!["attributes"]!["POSITION"]!]).ToList();
        var low = places.Select(place => Corner(place["min"]!)).Aggregate(Vector3.Min);
        var high = places.Select(place => Corner(place["max"]!)).Aggregate(Vector3.Max);
        var (centre, size) = (WalkGrid.Mirrored((low + high) / 2), high - low);
        return FormattableString.Invariant($"""
            <Inside Name='{key}>leaf' Layer='{DoorLayer}'>
              <Use.BoxCollider Center='{centre.X} {centre.Y} {centre.Z}' Size='{size.X} {size.Y} {size.Z}'/>
            </Inside>
            """);

        static Vector3 Corner(JsonNode numbers) => new((float)numbers[0]!, (float)numbers[1]!, (float)numbers[2]!);
    }

    /// <summary>Where it begins, as wide as the model says. Models are mirrored when they are read.</summary>
    string Trigger(JsonNode node)
    {
        var trigger = Children(node).First(child => GlbFile.NameOf(child) == "trigger");
        var centre = trigger["translation"]?.AsArray() is [var x, var y, var z]
            ? FormattableString.Invariant($"{-(float)x!} {(float)y!} {(float)z!}")
            : "0 0 0";
        var radius = (float)trigger["extras"]!["radius"]!;
        return FormattableString.Invariant(
            $"<Use.SphereCollider Trigger='true' Center='{centre}' Radius='{radius}'/>");
    }
}
