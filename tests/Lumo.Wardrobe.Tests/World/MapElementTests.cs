/*
 * Checks the built maps against the records in data/maps.json, and checks commands that are bound
 * to a place on a map. Bring loads a map, makes it the scene and returns its helper, through which
 * both tests reach the places. Map and Place mirror the records and work out from them what has to
 * stand in the scene, while Note is a command that writes down its arguments.
 */
using Com.Orvin.Protobuf.World;
using Lumo.App.Command;
using Lumo.AssetBundles;
using Lumo.Interaction;
using Lumo.World.Element;

namespace Lumo.Client.Tests;

/// <summary>What the build has put into the maps.</summary>
public class MapElementTests : StageTest
{
    /// <summary>
    /// Taken from the built records, so that a map added there is tested without a change here.
    /// </summary>
    public static TheoryData<string> Maps => [.. Records.Select(map => map.asset)];

    static Map[] Records =>
        JsonText.Read<Map[]>(File.ReadAllText(Path.Combine(ContentFolders.Built, "data/maps.json")))!;

    [Theory]
    [MemberData(nameof(Maps))]
    public void Everything_to_use_stands_ready_with_its_seats_and_targets(string map)
    {
        var places = Bring(map).GetAllElements();
        var elements = Records.Single(record => record.asset == map).elements;
        var standing = elements.Where(place => place.IsInTheScene).ToList();
        // Both lists are sorted, since their order does not matter, but duplicates do: a name that
        // stands twice in the scene has to be recorded twice.
        Assert.Equal(standing.Select(place => place.key).Order(), places.Select(place => place.Object.Name).Order());
        Assert.All(places, place => Assert.True(place.asset, place.Object.Name));
        // Switches every place on before the things are counted and given their frames, so that
        // neither depends on what the map leaves switched off.
        foreach (var place in places) place.Object.Active = true;

        List<InteractionObjectController> things = [];
        SceneObject.Find(map)!.AllInChildren(things);
        Assert.Equal(standing.Sum(place => place.Things), things.Count);
        Frames(2);
        // A cable's controller is excused from having a target point of its own.
        Assert.All(things, thing => Assert.True(thing is InteractionCableController || thing.targetPoint));
    }

    [Theory]
    [InlineData("-startinterelement")]
    [InlineData("-endinterelement")]
    public void A_line_bound_to_a_place_runs_whenever_its_use_begins_or_ends(string hook)
    {
        // Far from the ids of real elements, and Id - 1 is left without an element for the binding
        // below.
        const ulong Id = ulong.MaxValue;
        var commands = CommandManager.Instance;
        var heard = new List<string>();
        commands.Init();
        commands.RegisterCommand("note", new Note(heard));
        var map = Bring("map_plaza");
        var place = map.GetAllElements().First(place => place.type == MapElementType.NormalArea);
        Finish(Stage.CreatMapElement(new()
        {
            Id = Id, ElementKey = place.Object.Name, Type = place.type, IsStatic = true
        }));
        var element = Assert.IsType<NormalElementComponent>(Stage.FindMapElement(Id));
        // Starts from false, so that a change made by the binding itself can be seen.
        element.firstPerson = false;

        // The left one is bound first, to an id without an element, and has to give the same
        // result code as the right one.
        Assert.Equal((1, 1), (Bind(Id - 1), Bind(Id)));
        Assert.Equal(hook == "-startinterelement", element.firstPerson);
        element.OnInteractionBegin?.Invoke();
        // With the start hook the command has run by now, with the end hook not yet. After the end
        // it has run exactly once in both cases.
        Assert.Equal(hook == "-startinterelement" ? ["a b"] : [], heard);
        element.OnInteractionEnd?.Invoke();
        Assert.Equal(["a b"], heard);

        // The fields are parted by real tabs, whereas "note\\ta b" holds a backslash and a t. The
        // inner command thus stays one field until it is run, and "a b" arrives as one argument.
        // The trailing "more" does not reach the note.
        int Bind(ulong id) =>
            Finish(commands.CommandParser($"docommand\tnote\\ta b\t{hook}\t{id}\tmore")).resultCode;
    }

    static WorldMapElementHelper Bring(string map)
    {
        var asset = Finish(AssetManager.Instance.LoadAssetAsync<EngineObject>(map, AssetLoadMode.Silent)).asset;
        Assert.True(Finish(Stage.SetScene(map, asset)));
        // The object is found by the map's name once the scene is set, and the helper is found
        // even if it is inactive.
        return SceneObject.Find(map)!.InChildren<WorldMapElementHelper>(inactive: true)!;
    }

    sealed record Map(string asset, Place[] elements);

    sealed record Place(string key, MapElementType kind, string asset, int seats, int minPlayer)
    {
        /// <summary>What comes and goes has a model of its own, and teleporters are no matter of the server's.</summary>
        public bool IsInTheScene => asset == "" && kind != MapElementType.Teleporter;

        /// <summary>
        /// How many things to use a place must hold. A normal area without seats still has one, as
        /// Math.Max(1, 0) is 1, and with three seats it has three; collection and facility areas go
        /// by their least number of players instead.
        /// </summary>
        public int Things => kind switch
        {
            MapElementType.CollectionArea or MapElementType.FacilityArea => minPlayer,
            MapElementType.DoorArea or MapElementType.CableCar => 1,
            MapElementType.NormalArea => Math.Max(1, seats),
            _ => seats,
        };
    }

    sealed class Note(List<string> heard) : LumoCommand("note", 1)
    {
        public override Task<LumoCommandResult> RunCommand(string[] arguments)
        {
            heard.AddRange(arguments);
            return Task.FromResult(LumoCommandResult.Done);
        }
    }
}
