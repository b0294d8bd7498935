/*
 * Checks that captured face movement reaches the others in a room, and that another person's face
 * can be switched to preview. The first test captures for a second while a RoomPeer, brought in by
 * MeetSomebody, listens over a real room connection. The second needs no peer: it feeds a face
 * command straight to the command parser.
 */
using Lumo.App;
using Lumo.App.Command;
using Lumo.App.Data;
using Lumo.App.Net.Multiplayer;
using Lumo.Character;
using Lumo.Protocol.Rooms;

namespace Lumo.Client.Tests;

public class FaceSharingTests : StageTest
{
    /// <summary>
    /// Serves as avatar, registered player and sender of the command, which must all agree.
    /// </summary>
    const long Friend = 77;

    static ProduceStatusController Shoot => ProduceStatusController.Instance;

    [Fact]
    public void The_others_in_a_room_see_the_face_that_is_captured()
    {
        PutOwn();
        using var peer = MeetSomebody();
        Shoot.UseFaceCatch = true;
        Assert.True(Finish(LumoFaceCaptureBridge.Instance.StartFaceCatch()));
        Advance(1);
        Shoot.UseFaceCatch = Shoot.UseFaceCatch = false;

        var (heard, own) = (new List<string[]>(), $"{DataManager.Instance.userInfo!.id}");
        // Each pass adds what the peer has heard since the last one, keeps only raised messages
        // and splits their text at tabs. The wait ends once the newest line is a facecatch_state
        // whose third part is "0".
        Until(() =>
        {
            heard.AddRange(Finish(peer.HearAsync()).Where(told => told.Raised != null).Select(told =>
                JsonText.Read<LumoNetworkAsyncData>(told.Raised.Text)!.data!.Split('\t')));
            return heard is [.., ["facecatch_state", _, "0", _]];
        });
        // The slice below leaves out the opening "1" and the closing "0", so whatever lies between
        // must be face data under the own id. Requiring more than five lines keeps that slice from
        // being empty: six lines leave four.
        Assert.Equal(["facecatch_state", own, "1", "0"], heard[0]);
        Assert.True(heard.Count > 5);
        Assert.All(heard[1..^1], line =>
        {
            Assert.Equal(["facecatch_data", own], line[..2]);
            Assert.NotEmpty(JsonText.Read<FaceDetection.BlendShapeData>(line[2])!.data!);
        });
    }

    [Fact]
    public void A_take_is_played_again_with_the_faces_of_all()
    {
        PutOwn();
        var face = TestAvatars.Put(Friend).faceDataSource!;
        TestRoom.Be(RoomMode.multiple_match);
        RoomManager.Instance.RoomPlayerLoader.RegisterPlayer(new(new UserInformation { id = Friend }));

        // Whoever comes late has not heard that the face began to move.
        CommandManager.Instance.Init();
        // In this raw string only double braces are filled in, so the JSON keeps its single ones.
        // The face stays in its usual state after data alone, and the preview must still take
        // hold.
        Finish(CommandManager.Instance.CommandParser($$"""facecatch_data{{'\t'}}{{Friend}}{{'\t'}}{"data":[1]}"""));
        Assert.Equal(FaceCatchState.usually, face.M_FaceCatchState);
        Shoot.SetFaceCatchModel(FaceCatchState.preview);
        Assert.Equal(FaceCatchState.preview, face.M_FaceCatchState);
    }

    /// <summary>In a room of the room service.</summary>
    RoomPeer MeetSomebody()
    {
        // This error may occur here and would otherwise fail the test when it is disposed.
        AllowLogged("LoadPlayer Failed");
        TestRoom.Be(RoomMode.multiple_match);
        var service = LumoNetworkManager.Instance.RoomService;
        service.Connect(new()
        {
            Host = $"rooms.{Server.Options.HostSuffix}", App = Server.Options.RoomApp, Token = Server.Options.RoomToken,
            User = $"{DataManager.Instance.userInfo!.id}", Session = Prefs.Text(LocalDataStore.UserTokenKey)
        });
        // Connecting and creating finish over later frames, so each must be seen to complete
        // before the next step relies on it.
        Until(() => service.IsReady);
        service.Create("strangers", RoomClient.OptionsFor(4, hidden: false, new Dictionary<string, object>()));
        Until(() => service.IsInRoom);
        var peer = new RoomPeer(Server.Endpoints.Rooms);
        Finish(peer.GreetAsync(Server));
        Assert.Equal(0, Finish(peer.AskAsync(new() { Enter = new() { How = How.Join, Name = "strangers" } }))!.Code);
        // Discards what entering the room brought, so that the first line a test hears comes from
        // its own actions. The caller disposes the peer.
        Finish(peer.HearAsync());
        return peer;
    }
}
