using Lumo.App.Produce;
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
        var asset = Finish(AssetManager.Instance.LoadAssetAsync<EngineObject>(map, AssetLoadMode.Silent)).asset;
        Assert.True(Finish(Stage.SetScene(map, asset)));
        var helper = SceneObject.Find(map)!.InChildren<WorldMapElementHelper>(inactive: true)!;
        var places = helper.GetAllElements();
        Assert.Equal(elements, places.Count);
        Assert.All(places, place => Assert.True(place.asset, place.Object.Name));
        foreach (var place in places) place.Object.Active = true;

        List<InteractionObjectController> things = [];
        SceneObject.Find(map)!.AllInChildren(things);
        Assert.Equal(seats, things.Count);
        Frames(2);
        Assert.All(things, thing => Assert.True(thing is InteractionCableController || thing.targetPoint));
    }
}
