using Com.Orvin.Protobuf.World;
using Lumo.App.Command;
using Lumo.AssetBundles;
using Lumo.Interaction;
using Lumo.World.Element;

namespace Lumo.Client.Tests;

/// <summary>What the build has put into the maps.</summary>
public class MapElementTests : StageTest
{
    [Theory]
    [InlineData("map_plaza", 13, 15)]
    [InlineData("map_harbour", 11, 10)]
    [InlineData("map_garden", 15, 16)]
    [InlineData("map_snow", 9, 9)]
    public void Everything_to_use_stands_ready_with_its_seats_and_targets(string map, int elements, int seats)
    {
        var places = Bring(map).GetAllElements();
        Assert.Equal(elements, places.Count);
        Assert.All(places, place => Assert.True(place.asset, place.Object.Name));
        foreach (var place in places) place.Object.Active = true;

        List<InteractionObjectController> things = [];
        SceneObject.Find(map)!.AllInChildren(things);
        Assert.Equal(seats, things.Count);
        Frames(2);
        Assert.All(things, thing => Assert.True(thing is InteractionCableController || thing.targetPoint));
    }

    [Theory]
    [InlineData("-startinterelement")]
    [InlineData("-endinterelement")]
    public void A_line_bound_to_a_place_runs_whenever_its_use_begins_or_ends(string hook)
    {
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
        element.firstPerson = false;

        Assert.Equal((1, 1), (Bind(Id - 1), Bind(Id)));
        Assert.Equal(hook == "-startinterelement", element.firstPerson);
        element.OnInteractionBegin?.Invoke();
        Assert.Equal(hook == "-startinterelement" ? ["a b"] : [], heard);
        element.OnInteractionEnd?.Invoke();
        Assert.Equal(["a b"], heard);

        int Bind(ulong id) =>
            Finish(commands.CommandParser($"docommand\tnote\\ta b\t{hook}\t{id}\tmore")).resultCode;
    }

    static WorldMapElementHelper Bring(string map)
    {
        var asset = Finish(AssetManager.Instance.LoadAssetAsync<EngineObject>(map, AssetLoadMode.Silent)).asset;
        Assert.True(Finish(Stage.SetScene(map, asset)));
        return SceneObject.Find(map)!.InChildren<WorldMapElementHelper>(inactive: true)!;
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
