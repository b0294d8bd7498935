using System.Text.Json.Nodes;
using Lumo.Content.Steps.Avatars;

namespace Lumo.Content.Steps.Worlds;

/// <summary>
/// Writes the components of what people use in a map. The model says where the seats are and how one sits on them, the
/// layout what each thing is.
/// </summary>
sealed class ElementMarkup(MapModel model)
{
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

    /// <summary>A trigger there stops nobody, but ways lead round it: who only passes by is not carried off.</summary>
    const int FenceLayer = 13;

    /// <summary>For something that stands in the scene.</summary>
    public string Write(MapThing thing, IReadOnlyDictionary<int, string> keys)
    {
        var (kind, key, node) = (thing.Kind, thing.Key, thing.Node!);
        var options = $"<Use.ElementOptions asset='.' type='{(kind == "Cable" ? "CableCar" : kind + "Area")}'/>";
        return kind switch
        {
            "Teleporter" => $"""
                <Inside Name='{key}' Layer='{FenceLayer}'>
                  {Trigger(node)}
                  <Use.TeleporterElement TeleportTo='{Partner()}'/>
                </Inside>
                """,
            "Platform" => Inside(key, $"""
                <Use.MovingPlatform/>
                <Use.TimelinePlayer Asset='{CourseOf(key)}'/>
                <Use.PlayableMoverController Director='.' Mover='.' PlaybackSpeed='1'/>
                """),
            "Portal" => Inside(key, options, Trigger(node), $"""
                <Use.PortalElementComponent MapFrame='MapFrame' MapImageFront='MapImageFront'
                    MapImageBack='MapImageBack' iconText='{SignOf(key)}'/>
                """),
            "Match" => Inside(key, options, Trigger(node), "<Use.MatchElementComponent/>"),
            "Door" => Inside(key, options, Trigger(node), "<Use.DoorElementComponent/>", Door) + Leaf(key, node),
            "Cable" => Inside(key, options, "<Use.CableElementComponent/>") + Cabin(thing),
            "Normal" => Inside(key, options,
                $"<Use.NormalElementComponent firstPerson='{thing.Line.Text("firstPerson", "false")}'/>",
                model.SeatsOf(node).Any() ? "" : Machine(thing.Line)) + Places(kind, key, node),
            _ => Inside(key, options, $"<Use.{kind}ElementComponent/>") + Places(kind, key, node),
        };

        string Partner() =>
            keys.GetValueOrDefault(thing.Line.Int("pair")) ?? throw thing.Line.Fault("its pair is not there");
    }

    /// <summary>For something that does not: a model with one thing to use in it.</summary>
    public string Template(string name, TableLine line) => $"""
        <Model Src="{name}_model" Unpack="true">
          <Use.NormalElementComponent/>
          {Inside(GlbFile.NameOf(model.Single), Machine(line))}
        </Model>
        """;

    /// <summary>The object with the words above a portal.</summary>
    public static string SignOf(string portal) => portal + "_name";

    /// <summary>The asset with the clips of a ride.</summary>
    public static string RideOf(string cable) => cable + "_ride";

    /// <summary>The place at one end of a ride, 0 or 1, where people get off.</summary>
    public static string LandingOf(string cable, int end) => $"{cable}_landing{end}";

    /// <summary>The asset with the path of a platform.</summary>
    public static string CourseOf(string platform) => platform + "_course";

    /// <summary>People look out beside it, or take something from it.</summary>
    static string Machine(TableLine line)
    {
        var use = line.Flag("firstPerson") ? "telescope" : line.Text("dynamic") == "el_icecart" ? "icecart" : "vending";
        return $"<Use.InteractionVendingController interactionObjectID='1' action='object_{use}' icon='{use}'/>";
    }

    static string Inside(string name, params string[] components) =>
        $"<Inside Name='{name}'>{string.Concat(components)}</Inside>";

    string Places(string kind, string key, JsonNode node) => string.Concat(model.SeatsOf(node).Select(seat =>
    {
        var (number, pose) = ((int)seat["extras"]!["interactionObjectID"]!, MapModel.PoseOf(seat));
        var place = $"{key}>{GlbFile.NameOf(seat)}";
        return kind switch
        {
            "Collection" or "Facility" => Inside(place, Trigger(node), Sparks, $"""
                <Use.InteractionCloverController interactionObjectID='{number}' action='object_clover' animation='.'
                    towardsTarget='clover'/>
                """) + Floating(place, seat),
            "Chat" => Inside(place, "<Use.AnimationEventController/>",
                $"<Use.InteractionChatController interactionObjectID='{number}' action='{pose}'/>"),
            _ => Inside(place, "<Use.AnimationEventController/>",
                $"<Use.InteractionSeatController interactionObjectID='{number}' action='{pose}'/>"),
        };
    }));

    string Cabin(MapThing thing)
    {
        var (key, cabin) = (thing.Key, model.ChildrenOf(thing.Node!).First());
        var landings = string.Join(", ", thing.Ashore.Select((_, end) => LandingOf(key, end)));
        var name = $"{key}>{GlbFile.NameOf(cabin)}";
        var deer = model.ChildrenOf(cabin).Select(GlbFile.NameOf).Where(child => child.StartsWith("Deer_")).ToList();
        return Inside(name, $"<Use.Animator Graph='{RideOf(key)}'/>",
                deer.Count > 0
                    ? $"<Use.SleighAnimationController reindeers='{string.Join(", ", deer)}'/>"
                    : "<Use.CableAnimationController/>",
                $"""
                <Use.InteractionCableController interactionObjectID='1' action='object_action_00001_03'
                    animationController='.' landings='{landings}'/>
                """)
            + Inside($"{name}>CableSide*", "<Use.AnimationEventController/>")
            + string.Concat(deer.Select(animal => Inside($"{name}>{animal}", "<Use.Animator Graph='Reindeer'/>")));
    }

    /// <summary>What turns when a door opens is solid.</summary>
    string Leaf(string key, JsonNode door)
    {
        var (low, high) = model.BoundsOf(model.ChildOf(door, "leaf"));
        var (centre, size) = (WalkGrid.Mirrored((low + high) / 2), high - low);
        return FormattableString.Invariant($"""
            <Inside Name='{key}>leaf' Layer='{DoorLayer}'>
              <Use.BoxCollider Center='{centre.X} {centre.Y} {centre.Z}' Size='{size.X} {size.Y} {size.Z}'/>
            </Inside>
            """);
    }

    /// <summary>Nobody walks into a leaf that floats at the height of their hips. One that has been picked lies below that.</summary>
    string Floating(string place, JsonNode clover)
    {
        var (low, high) = model.BoundsOf(model.ChildOf(clover, "clover"));
        return FormattableString.Invariant($"""
            <Inside Name='{place}>clover' Layer='{FenceLayer}'>
              <Use.SphereCollider Radius='{(high - low).X / 2}'/>
            </Inside>
            """);
    }

    /// <summary>Where it begins, as wide as the model says.</summary>
    string Trigger(JsonNode node)
    {
        var trigger = model.ChildOf(node, "trigger");
        var (centre, radius) = (MapModel.PlaceOf(trigger), (float)trigger["extras"]!["radius"]!);
        return FormattableString.Invariant(
            $"<Use.SphereCollider Trigger='true' Center='{centre.X} {centre.Y} {centre.Z}' Radius='{radius}'/>");
    }
}
