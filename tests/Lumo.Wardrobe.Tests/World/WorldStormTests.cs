/*
 * Puts a wire that can be cut between the program and the world server, breaks it at chosen
 * messages and checks that both sides agree again afterwards. The constructor lays the wire before
 * the program starts and waits for the login and the avatar. A test then arms or makes a cut,
 * acts, waits until the wire is sound and calls AwaitTruth, which compares until no faults are
 * left. What the user sees is asserted only after that.
 */
using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.World;
using Lumo.App;
using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.App.Produce;
using Lumo.Character;

namespace Lumo.Client.Tests;

/// <summary>The link to the shared world breaks at bad moments. Afterwards the user is where the server has it.</summary>
public sealed class WorldStormTests : AppTest
{
    const ulong Harbour = 2, ToHarbour = 102;

    readonly Wire _wire;

    public WorldStormTests()
    {
        HaveSignedIn();
        _wire = new(Server.Endpoints.World);
        // The program looks up the world's host by name, so this entry leads it to the wire. It
        // has to stand before StartApp, or the first connection would go past the wire.
        HostTable.MapSocket($"world.{Server.Options.HostSuffix}", _wire.EndPoint);
        StartApp();
        Reach(ScreenName.MainPanel);
        Until(() => LumoNetworkManager.Instance.isLogin
            && CharacterManager.Instance.GetController().OrNull() is { IsLoading: false });
    }

    static WorldManager World => WorldManager.Instance;

    public override void Dispose()
    {
        _wire.Dispose();
        base.Dispose();
    }

    /// <summary>
    /// The last message decides the outcome. If the request to enter is cut off, the server has not
    /// moved the user, who stays on map 1; at the answer or the first pose the server already has
    /// the user in the harbour, map 2.
    /// </summary>
    [Theory]
    [InlineData(LumoMsgType.EnterMapReq, 1)]
    [InlineData(LumoMsgType.EnterMapResp, Harbour)]
    [InlineData(LumoMsgType.PlayerPoseReq, Harbour)]
    public void A_journey_that_the_link_breaks_off_ends_where_the_server_has_the_user(LumoMsgType last, ulong map)
    {
        Enter();
        // Armed only after Enter, because coming into the world sends such messages too and would
        // use up the cut.
        _wire.CutAt(last);
        // Not awaited, since the link breaks in the middle of this journey; the waits below stand
        // in for its end.
        World.LoadWorldMap(new() { SourceType = GetMapInfoSourceType.MapPortal, MapId = World.MapId, PortalId = ToHarbour }).Forget();
        Until(() => _wire.IsSound);
        AwaitTruth();
        Assert.Equal((map, true), (World.MapId, UserRoom.IsWorld));
    }

    [Fact]
    public void A_link_that_breaks_while_one_arrives_or_comes_back_sends_nobody_home()
    {
        // Armed before Enter this time, so that the link breaks during the arrival itself.
        _wire.CutAt(LumoMsgType.PlayerPoseReq);
        Enter();
        Until(() => _wire.IsSound);
        AwaitTruth();

        // Two breaks in a row: Cut ends the link now, and the one armed here strikes while the
        // program is asking for its place in the world again.
        _wire.CutAt(LumoMsgType.GetUserWorldInfoResp);
        _wire.Cut();
        Until(() => _wire.IsSound);
        AwaitTruth();
        Assert.True(UserRoom.IsWorld);
        Assert.Null(SceneObject.First<StandardDialog>());
    }

    [Fact]
    public void Who_accepts_an_invitation_while_the_link_is_lost_comes_to_the_friend()
    {
        var own = CharacterManager.OwnId!.Value;
        var outfit = Path.Combine(Repository.Root, "content/avatar/outfits/cf_toon_default_character_config.json");
        var (noa, token) = Server.Switches.SignIn("13800000002", "Noa", File.ReadAllText(outfit));
        // The friendship and the friend's arrival in the harbour have to come before the
        // invitation, which the user receives while still at home.
        Server.Backend.Db.Write(sql => Server.Backend.Friendships.Begin(sql, own, noa));
        using var friend = Finish(ScriptedClient.JoinAsync(Server.Endpoints.World, token));
        Finish(friend.ResultAsync(LumoMsgType.EnterMapReq, new EnterMapReq { MapId = Harbour }));
        Finish(friend.ResultAsync(LumoMsgType.InvitationReq, new InvitationReq { InviteeId = own }));

        Play("wait acceptButton\nwait 0.6");
        _wire.Cut();
        // Waits until the program itself has noticed the loss, so that the tap surely falls into
        // the time without a link.
        Until(() => !LumoNetworkManager.Instance.isLogin);
        Play("tap acceptButton\nwait WorldMainPanel");
        AwaitTruth();
        Assert.True(CharacterManager.Instance.GetController()!.behaviorController!.IsWorldMode);
        Assert.NotNull(World.GetPlayer((ulong)noa));
    }

    [Fact]
    public void Who_arrives_right_after_one_has_come_back_is_there()
    {
        const ulong Noa = 5000;
        Enter();
        var network = LumoNetworkManager.Instance;
        // A real answer serves as the pattern for the newcomer. The player in it is cloned before
        // the id is changed, so the answer itself still describes the old state.
        var place = (GetUserWorldInfoResp)Finish(network.SendRequest<GetUserWorldInfoModule>(new GetUserWorldInfoReq())).data!;
        var arrival = new PlayerListChangePushReq { RoomId = World.RoomId, PlayerAdd = { place.UserWorldInfo.PlayerInfo[0].Clone() } };
        arrival.PlayerAdd[0].Id = Noa;
        // Sends the news of the arrival before the answer, and the answer does not list the
        // newcomer. Whoever rebuilds the world from the answer alone would lose them.
        Server.Switches.Map(LumoMsgType.GetUserWorldInfoReq, _ =>
        {
            Server.Switches.Push(CharacterManager.OwnId!.Value, LumoMsgType.PlayerListChangePushReq, arrival);
            return place;
        });
        Assert.True(Finish(network.RebuildWorld()));
        Until(() => CharacterManager.Instance.GetController((long)Noa).OrNull() is { IsLoading: false });
        Assert.NotNull(World.GetPlayer(Noa));
    }

    [Fact]
    public void Who_has_left_unheard_is_not_asked_whether_to_return()
    {
        Enter();
        _wire.CutAt(LumoMsgType.ExitWorldReq);
        Play("tap settingButton\ntap leaveWorldButton\nwait MainPanel");
        Until(() => _wire.IsSound);
        AwaitTruth();
        // Gives a late question time to appear, as its absence right after the return would prove
        // little.
        Play("wait 1");
        Assert.Null(SceneObject.First<StandardDialog>());
    }

    [Fact]
    public void Who_sits_when_the_backend_starts_anew_stands_there_and_can_sit_down_again()
    {
        Enter();
        Sit();
        Finish(Server.RestartAsync());
        AwaitTruth();
        Sit();

        static void Sit()
        {
            var driver = new ScriptDriver { Patience = 120 };
            WorldVerbs.AddTo(driver);
            driver.Run("use bench_sea 1\nat bench_sea");
        }
    }

    [Fact]
    public void Who_gets_up_and_speaks_while_the_link_is_lost_walks_once_it_is_back_and_keeps_the_words()
    {
        Enter();
        var driver = new ScriptDriver { Patience = 30 };
        WorldVerbs.AddTo(driver);
        driver.Run("use bench_sea 1\nat bench_sea");
        // Speaking without a link is expected to log this, so it is allowed beforehand.
        AllowLogged("Without login !");
        _wire.CutAt(LumoMsgType.ImSendMsgReq);
        Play("tap LumoUserSpeakInputField\ntype Who is there\nkey enter");
        Until(() => _wire.IsSound);

        // Walking has to free the seat. The key is held until the player's data no longer name
        // one, and let go before the two sides are compared.
        Input.Hold(Key.W, true);
        Until(() => World.GetPlayer((ulong)CharacterManager.Instance.GetController()!.UserId) is { ElementAndSeat: null });
        Input.Hold(Key.W, false);
        AwaitTruth();
        Until(() => SceneObject.First<LumoUserSpeakInputField>()!.Get<TextInput>()!.Text == "Who is there");
    }

    void Enter() => Play("tap worldButton\nwait WorldMainPanel");

    /// <summary>
    /// Compares up to 240 times with a pause of 0.5 between, 120 in all, and returns at the first
    /// comparison without faults. The condition that stays false makes each pause run its full
    /// length. If the faults remain, the last ones found appear in the failure.
    /// </summary>
    static void AwaitTruth()
    {
        List<string> faults = [];
        for (var tries = 240; tries > 0; tries--)
        {
            faults = Finish(WorldTruth.Faults());
            if (faults.Count == 0) return;
            Loop.StepUntil(static () => false, 0.5);
        }

        Assert.Empty(faults);
    }
}
