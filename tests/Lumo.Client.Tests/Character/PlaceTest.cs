/*
 * Sets up a loaded map with the own avatar in it and gives derived tests the means to act as the
 * world server. The constructor loads the scene, waits for the navigation mesh, then enters the
 * world and puts the avatar on the square. Tests then place avatars with Put and PutOther, make
 * things usable with Open, and announce seat changes with Tell.
 */
using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.World;
using Lumo.App.Data;
using Lumo.App.Produce;
using Lumo.AssetBundles;
using Lumo.Character;
using Lumo.Interaction;
using Lumo.World.Element;

namespace Lumo.Client.Tests;

/// <summary>
/// The own avatar and others in a map, by default on the square above the harbour, where the test says what the world
/// server would say.
/// </summary>
public abstract class PlaceTest : StageTest
{
    protected const ulong Neighbour = 77;

    protected static readonly Vector3 Square = new(0, 0.03f, -8);

    readonly string _map;

    protected PlaceTest(string map = "map_plaza")
    {
        _map = map;
        var scene = Finish(AssetManager.Instance.LoadAssetAsync<EngineObject>(map, AssetLoadMode.Silent)).asset;
        Assert.True(Finish(Stage.SetScene(map, scene)));
        Frames(2);
        // Ways are planned on this mesh, so no test may begin before it is built.
        Finish(NavMeshBuilderManager.instance!.Building);
        Own = PutOwn(TestAvatars.Starters[2]);
        LumoPhysics.Instance.UsePhysics = true;
        TestRoom.Be(RoomMode.world);
        World.Arrive(new() { mapId = 1 });
        // The neighbour is known to the world from the start, even in tests that never show their
        // avatar.
        World.RebuildPlayers([.. new[] { (ulong)Own.UserId, Neighbour }.Select(id => new PlayerInfo { Id = id })]);
        Put(Own, Square, 0);
        Own.behaviorController!.WorldMode(true);
    }

    protected static WorldManager World => WorldManager.Instance;

    protected LumoCharaCon Own { get; }

    protected static InteractionPlayerController Of(LumoCharaCon avatar) => avatar.interactionController!;

    protected static void Put(LumoCharaCon avatar, Vector3 place, float heading)
    {
        avatar.movementController!.SetPositionAndRotation(place, new Vector3(0, heading, 0), true);
        // The camera turns along with the own avatar only, so that a push straight ahead on the
        // stick leads where the avatar faces.
        if (avatar.UserId == CharacterManager.OwnId) Director.CM_WorldCamHelper!.SetCameraAngle(heading);
        Advance(0.3);
    }

    protected static LumoCharaCon PutOther(Vector3 place, float heading = 0, int figure = 5)
    {
        var other = TestAvatars.Put((long)Neighbour, TestAvatars.Outfit(TestAvatars.Starters[figure]));
        Put(other, place, heading);
        // The world keeps its own record of where players are. Without this it would disagree with
        // the avatar.
        World.MovePlayer(new()
        {
            Id = Neighbour, Location = { place.X, place.Y, place.Z }, Angle = { 0, heading, 0 },
        }, MoveStatus.Standing);
        return other;
    }

    /// <summary>Makes something that stands in the map usable.</summary>
    /// <param name="key">Its name there.</param>
    protected TElement Open<TElement>(string key) where TElement : MapElementComponent
    {
        // Things in the map may be switched off until opened, so the search includes inactive
        // ones.
        var places = SceneObject.Find(_map)!.InChildren<WorldMapElementHelper>(inactive: true)!.GetAllElements();
        var place = places.Find(place => place.Object.Name == key)!.Object;
        place.Active = true;
        var element = place.InChildren<TElement>(inactive: true)!;
        element.Fill(new() { Id = 9, MinPlayer = 1 });
        element.ElementActive = true;
        Advance(0.5);
        return element;
    }

    /// <summary>What the server tells when somebody takes or leaves a seat.</summary>
    protected static void Tell(MapElementComponent element, string notice, RoomElementInfo info)
    {
        // Writes into the object that was passed, so one that is shared is changed too.
        info.Id = element.Id;
        // The data comes first, so that whoever hears the notice already finds the new seats.
        World.UpdateElementData(info);
        LumoNetworkManager.Instance.SendNotification(notice, info);
    }
}
