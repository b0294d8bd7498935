using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.Im;
using Com.Orvin.Protobuf.World;
using Lumo.App;
using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.App.Produce;
using Lumo.Server;

namespace Lumo.Client.Tests;

public class ReconnectTests : WorldConnectionTest
{
    readonly List<ulong> _answered = [];
    readonly List<(ulong Number, Task<ResultWithCodeAndData<object>> Result)> _asked = [];

    public ReconnectTests() => Join();

    [Fact]
    public void Unseen_attempts_wait_1_2_3_5_and_then_10_seconds_and_never_ask()
    {
        LoseServer();
        Network.ReConnected();

        var waits = Enumerable.Range(0, 11).Select(_ => Math.Round(NextAttempt())).ToList();

        Assert.Equal([1, 2, 3, 5, 10, 10, 10, 10, 10, 10, 10], waits);
        Assert.Null(Shown<ReconnectMask>().OrNull());
        AssertFree();

        Settle(Server.RestartAsync());
        NextAttempt();
        FinishAttempt();
        Network.ReConnected();
        Assert.Equal(1, NextAttempt(), 0.05);
    }

    [Fact]
    public void After_a_minute_behind_the_mask_the_user_is_asked_and_a_retry_begins_anew()
    {
        var told = 0;
        Network.onReconnectCall += () => told++;
        Network.SilentlyReconnect = false;
        LoseServer();
        Look("reconnect-mask");
        Assert.False(TapReachesPage());

        FailUntilAsked(attempts: 9);
        var paused = Network.SocketPlayer!.Socket;
        Advance(30);
        Picture("reconnect-question");
        Assert.Same(paused, Network.SocketPlayer.Socket);
        Assert.Equal(10, told);

        Answer("button2");
        Assert.False(TapReachesPage());
        Assert.InRange(NextAttempt(), 0.1, 1.05);
        FailUntilAsked(attempts: 9);

        Settle(Server.RestartAsync());
        Answer("button2");
        NextAttempt();
        FinishAttempt();
        AssertFree();
    }

    [Fact]
    public void Who_leaves_is_not_asked_again_and_the_attempts_go_on()
    {
        Network.SilentlyReconnect = false;
        var room = TestRoom.Be(RoomMode.world)!;
        LoseServer();
        FailUntilAsked(attempts: 9);

        Answer("button1");
        var waits = Enumerable.Range(0, 8).Select(_ => Math.Round(NextAttempt())).ToList();

        Assert.Equal(QuitReason.socketError, room.Left);
        Assert.All(waits, wait => Assert.Equal(10, wait));
        Network.SilentlyReconnect = true;
        AssertFree();
    }

    [Fact]
    public void Signing_out_takes_mask_and_question_away()
    {
        Network.SilentlyReconnect = false;
        LoseServer();
        FailUntilAsked(attempts: 9);

        Network.DisConnectedServer();

        AssertFree();
        Advance(15);
        Assert.Null(Network.SocketPlayer);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_refused_sign_in_is_repeated_and_only_a_place_that_was_held_is_taken_up_again(bool held)
    {
        var (room, world) = (TestRoom.Be(RoomMode.world)!, WorldManager.Instance);
        if (held) Assert.True(Settle(Network.EnterMap(new() { MapId = 1 })));
        world.RoomId = 0;
        Server.Switches.Add(new Rule("LOGIN_REQ", Outcome.Code, "900") { Times = 1 });

        Network.ReConnected();
        NextAttempt();
        Advance(0.15);
        Settle(() => Logged.Any(line => line.Contains("(Login): [900")));

        Assert.Equal(2, NextAttempt(), 0.05);
        FinishAttempt();
        Settle(() => room.Left != null || world.RoomId != 0);
        Assert.Equal((held, held ? null : QuitReason.roomDisappear), (world.RoomId != 0, room.Left));

        // Here is nobody to fetch the things of the map.
        AllowLogged("PrepareWorldSceneAssets");
    }

    [Fact]
    public void A_link_that_is_lost_again_while_signing_in_is_mended_at_once()
    {
        Server.Switches.Add(new Rule("LOGIN_REQ", Outcome.Drop) { Times = 1 });

        Network.ReConnected();
        NextAttempt();
        Advance(0.15);
        Settle(() => Network.SocketPlayer!.Socket!.HungUp.IsCancellationRequested);

        Assert.Equal(2, NextAttempt(), 0.05);
        FinishAttempt();
    }

    [Fact]
    public void Waiters_end_when_the_link_is_lost_but_a_map_request_waits_for_its_return()
    {
        Server.Switches.Add(new Rule("EXIT_WORLD_REQ", Outcome.Hold));
        Server.Switches.Map(LumoMsgType.GetMapInfoReq, _ => new GetMapInfoResp { MapInfo = new() { Id = 7 } });
        var held = Network.SendRequest<ExitWorldModule>();

        Network.ReConnected();
        var map = Network.GetMapInfo(new GetMapInfoReq());

        Assert.Equal("-1", Settle(held).code);
        Assert.Equal("C_001", Settle(Network.SendRequest<ExitWorldModule>()).code);
        ExpectLogged("Without login !");
        NextAttempt();
        FinishAttempt();
        Advance(1);
        Assert.Equal(7ul, Settle(map)!.mapInfo!.Id);

        LoseServer();
        map = Network.GetMapInfo(new GetMapInfoReq());
        NextAttempt();
        Advance(3.5);
        Assert.False(map.IsCompleted);
        Advance(0.7);
        Assert.Equal((null, LumoNetError.ConnectionUnstable), (Settle(map), Toast));
    }

    [Fact]
    public void The_client_comes_back_from_a_stop_at_each_of_20_moments()
    {
        AllowLogged("Without login !");
        Server.Switches.Map(LumoMsgType.ImSendMsgReq,
            request => new ImSendMsgResp { MsgId = ImSendMsgReq.Parser.ParseFrom(request.Payload).GroupId });
        Network.RegisterNoticeObserver(
            LumoNotification.RECEIVE_IMMESSAGE_RESPONSE, nameof(Count), this, typeof(ResponseAck));

        for (var moment = 0; moment < 20; moment++)
        {
            var lost = Network.SocketPlayer!.Socket;
            using (Server.Switches.Add(
                new Rule("IM_SEND_MSG_REQ", Outcome.Hold) { Skip = moment, Times = moment % 4 + 1 }))
            {
                StopAt(LumoMsgType.ImSendMsgReq, moment + 1, Ask);
            }

            // Some outages are found by a failed write, the quiet ones by the heartbeat; some strike twice.
            var end = Clock.Now + moment * 1.3;
            Run(0.25f, () => (moment % 2 == 0 && Ask()) || Clock.Now >= end);
            Settle(Server.RestartAsync());
            if (moment % 5 == 4)
            {
                StopAt(LumoMsgType.LoginReq, 1, () => Ask() || StepTime());
                Settle(Server.RestartAsync());
            }

            ComeBack(lost);
        }

        Advance(15.1);
        Assert.All(_asked, asked => Assert.True(asked.Result.IsCompletedSuccessfully));
        Assert.Equal(_answered.Distinct(), _answered);
        Assert.All(_asked.Where(asked => asked.Result.Result.success),
            asked => Assert.Equal(asked.Number, ((ImSendMsgResp)asked.Result.Result.data!).MsgId));
        var codes = _asked.Select(asked => asked.Result.Result.code).ToHashSet();
        Assert.Superset(new HashSet<string?> { "0", "-1", "C_001" }, codes);
        Assert.Subset(new HashSet<string?> { "0", "-1", "C_001", "C_101", "900" }, codes);
    }

    static void FailUntilAsked(int attempts)
    {
        for (var i = 0; i < attempts; i++)
        {
            Assert.Null(Shown<PopupDialog2Buttons>().OrNull());
            NextAttempt();
        }

        Advance(0.4);
        Assert.NotNull(Shown<PopupDialog2Buttons>().OrNull());
    }

    static bool StepTime()
    {
        Loop.Step(0.05f);
        return false;
    }

    void LoseServer()
    {
        Settle(Server.StopAsync());
        Network.ReConnected();
    }

    void Count(ResponseAck reply) => _answered.Add(reply.ack);

    /// <summary>Answers false, to stand in a condition.</summary>
    bool Ask()
    {
        var number = (ulong)_asked.Count + 1;
        _asked.Add((number, Network.SendRequest<ImSendMsgModule>(new ImSendMsgReq { GroupId = number })));
        return false;
    }

    /// <summary>
    /// Stops the server as it hears the n-th envelope of a type, with the client busy until it is down.
    /// </summary>
    void StopAt(LumoMsgType type, int count, Func<bool> eachFrame)
    {
        var stopping = new TaskCompletionSource<Task>();
        Server.Switches.Heard += Hear;
        Settle(() => eachFrame() || stopping.Task is { IsCompleted: true, Result.IsCompleted: true });
        Server.Switches.Heard -= Hear;

        void Hear(long account, LumoMsg message)
        {
            if (message.MsgType == type && --count == 0) stopping.SetResult(Server.StopAsync());
        }
    }

    /// <summary>Nothing prompts the client: it has to find the loss and the way back by itself.</summary>
    void ComeBack(App.Net.TCP.SocketConnection? lost)
    {
        do
        {
            Run(0.1f, () => Network.isLogin && Network.SocketPlayer!.Socket != lost);
            lost = Network.SocketPlayer!.Socket;
            Ask();
            Run(0.01f, () => _asked[^1].Result.IsCompleted);
        }
        while (!_asked[^1].Result.Result.success);
    }
}
