/*
 * Tests the world's socket from raw frames up to sign-in, replies, pushes, lost connections and
 * rules. Scripted clients talk to a running server, Switches steers that server from outside, and
 * the results are read from the replies, from Received and from the log. The server's time is a
 * fake clock that Wait moves, and state owned by the world is touched through InLoop, in the
 * world's own loop. Place records why somebody has left, so that a test can tell a held place from
 * one given up.
 */
using System.Collections.Concurrent;
using System.Net.Sockets;
using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.Im;
using Com.Orvin.Protobuf.World;
using Com.Orvin.Protobuf.World.Action;
using Google.Protobuf;
using Lumo.Protocol;
using Lumo.Server.Http;
using Lumo.Server.People;
using Lumo.Server.World;
using Lumo.Testing;
using Microsoft.Extensions.Time.Testing;
using static Lumo.Server.Tests.Protocol.SchemaTests;

namespace Lumo.Server.Tests;

public sealed class WorldSocketTests : ServerTest
{
    /// <summary>
    /// For the server time stands still until Wait moves it, so limits such as 59 or 119 seconds
    /// are met exactly and cost no real time.
    /// </summary>
    readonly FakeTimeProvider _clock = new(DateTimeOffset.UtcNow);
    /// <summary>
    /// Concurrent because the server writes its lines while the test reads them.
    /// </summary>
    readonly ConcurrentQueue<string> _log = new();

    Visitors Visitors => Server.Backend.Area<Visitors>();

    private protected override void Configure(ServerOptions options) =>
        (options.Clock, options.Log) = (_clock, _log.Enqueue);

    [Fact]
    public async Task Bytes_written_by_hand_are_answered_and_the_probe_is_not()
    {
        // The timeout makes a missing answer fail the test instead of blocking it.
        using var socket = new TcpClient { ReceiveTimeout = 30_000 };
        await socket.ConnectAsync(Server.Endpoints.World);
        // The leading 00 is a frame of length zero, the probe. Behind it, 04 is the length of the
        // four bytes that follow.
        socket.GetStream().Write(Hex("00 04 08 2A 10 02"));

        // One byte is enough for the length of so short a reply. An answer to the probe would be
        // read here first, and the pattern below would not match it.
        var reply = new byte[socket.GetStream().ReadByte()];
        socket.GetStream().ReadExactly(reply);
        Assert.Matches("^080110031A..0A..0A03393032.*202A$", Convert.ToHexString(reply));
    }

    /// <summary>
    /// The steps share one connection and build on each other: refused sign-ins leave it open, the
    /// good one unlocks requests, and a further sign-in on it is refused, even with another
    /// person's valid token.
    /// </summary>
    [Fact]
    public async Task Before_the_sign_in_only_heartbeats_are_served()
    {
        var ada = Person();
        using var client = new ScriptedClient(Server.Endpoints.World, probe: false);
        Switches.Do("latest-version", "7");
        Switches.Do("content-stamp", "1700000000000");

        // Version 6 is below the latest, 7, so the upgrade is mandatory; with 7 it no longer is.
        var beat = await client.BeatAsync(version: 6);
        Assert.Equal(("0", true, false, 1700000000000),
            (beat.Resp.Code, beat.MandatoryUpgrade, beat.EnableLastModified, beat.LastCheckedTime));
        Assert.False((await client.BeatAsync(version: 7)).MandatoryUpgrade);
        Assert.Equal("900", (await client.ResultAsync(LumoMsgType.ExitWorldReq)).Code);
        Assert.Equal("902", (await client.SignInAsync("")).Resp.Code);
        Assert.Equal("903", (await client.SignInAsync("unknown")).Resp.Code);
        Assert.Equal(ReenterWorldTypeEnum.NotAvailable, (await client.SignInAsync(ada.Token)).ReenterWorldType);
        Assert.Equal("0", (await client.ResultAsync(LumoMsgType.ExitWorldReq)).Code);
        Assert.Equal("900", (await client.SignInAsync(Person().Token)).Resp.Code);
        // A token is enough to sign in with, so it must not show up in the log.
        Assert.DoesNotContain(_log, line => line.Contains(ada.Token));
    }

    [Fact]
    public async Task Every_request_gets_one_reply_in_the_users_language_and_nothing_else_gets_any()
    {
        var ada = Person();
        // A request over HTTP tells the server the user's language, which then outweighs the
        // channel 0 of the heartbeat below.
        await Post(ada, "/user/property");
        using var client = await Join(ada);
        // Sends the types 3 to 112 without waiting, also those that are replies or pushes
        // themselves. ReplyType is null for a type that gets no answer.
        var sent = Enumerable.Range(3, 110).Select(number => (LumoMsgType)number)
            .Select(type => (Type: type, Seq: client.Send(type))).ToList();
        // Its answer comes behind all the others, so once it is here the list is complete. The
        // slice below cuts it off again.
        await client.BeatAsync(channel: 0);

        // Behind the sign-in and the news of the team.
        var replies = client.Received[2..^1];
        var requests = sent.Where(one => one.Type.ReplyType() != null);
        // Compares the order as well: replies come in the order of the requests, each with the Seq
        // of its request as AckId.
        Assert.Equal(requests.Select(one => (one.Type.ReplyType()!.Value, one.Seq)),
            replies.Select(reply => (reply.MsgType, reply.AckId)));
        // Except drops duplicates as well as zero, so the counts agree only if every Seq is
        // different and none is zero.
        Assert.Equal(replies.Length, replies.Select(reply => reply.Seq).Except([0UL]).Count());
        Assert.Empty(replies.Single(reply => reply.MsgType == LumoMsgType.CloseInvitationFriendListReq).Payload);
        Assert.Equal(new BaseResp { Code = "1006", Desc = "You're no longer in that place" },
            ScriptedClient.ResultOf(replies.Single(reply => reply.MsgType == LumoMsgType.GetUserWorldInfoResp)));

        // Who has asked for nothing over HTTP speaks the language of their client's channel.
        using var stranger = new ScriptedClient(Server.Endpoints.World);
        await stranger.BeatAsync(channel: 0);
        Assert.Equal("还在准备，稍等一下", (await stranger.ResultAsync(LumoMsgType.GetUserWorldInfoReq)).Desc);
    }

    /// <summary>
    /// The same refusal is asked for again and again, because its text is translated: Ada is in no
    /// place. Channel 0 alone gives Chinese, so an English answer shows that the language known
    /// from HTTP has won.
    /// </summary>
    [Fact]
    public async Task A_language_holds_at_once_also_for_who_has_joined_before()
    {
        var ada = Person();
        using var client = await Join(ada);
        await client.BeatAsync(channel: 0);
        Assert.Equal("你已经离开那里了", await Answer());
        await Post(ada, "/user/property");
        Assert.Equal("You're no longer in that place", await Answer());
        // An empty channel header must leave the known language as it is.
        await Send("POST", "api", "/user/property", ada, null, ("lumo-app-channel", "")); // As a download comes.
        Assert.Equal("You're no longer in that place", await Answer());

        // Who comes back to a server that has started anew has asked it for nothing yet.
        await Server.RestartAsync();
        using var back = await Join(ada);
        // The channel alone would bring Chinese back, so English here means that the language has
        // outlived the restart.
        await back.BeatAsync(channel: 0);
        Assert.Equal("You're no longer in that place", (await back.ResultAsync(LumoMsgType.GetUserWorldInfoReq)).Desc);

        async Task<string> Answer() => (await client.ResultAsync(LumoMsgType.GetUserWorldInfoReq)).Desc;
    }

    [Fact]
    public async Task A_handler_replies_before_its_pushes_which_are_acknowledged_and_not_repeated()
    {
        var (ada, bo) = (Person(), Person());
        var acknowledged = new ConcurrentQueue<(long, ulong)>();
        // Heard tells what the server receives; it is hooked up before anybody joins, so that no
        // acknowledgement is missed.
        Switches.Heard += (account, message) =>
        {
            if (message.MsgType == LumoMsgType.ImMsgPushResp) acknowledged.Enqueue((account, message.AckId));
        };
        using var first = await Join(ada);
        using var second = await Join(bo);
        await first.ResultAsync(LumoMsgType.EnterMapReq, new EnterMapReq { MapId = 1 });
        await second.ResultAsync(LumoMsgType.EnterMapReq, new EnterMapReq { MapId = 1 });

        var reply = await first.AskAsync<ImSendMsgResp>(LumoMsgType.ImSendMsgReq,
            new ImSendMsgReq { Content = "Hello" });
        Assert.Equal("0", reply.Resp.Code);
        // The heartbeat goes out after the push has come. When it is answered the server has also
        // read the acknowledgement, and a repeated push would stand in Received.
        foreach (var client in new[] { first, second })
        {
            Assert.Equal("Hello", (await client.PushAsync<ImMsgPushReq>(LumoMsgType.ImMsgPushReq)).Content);
            await client.BeatAsync();
        }

        // 55 is the reply to the sender and 56 the push, so the reply comes first although the
        // sender is among the receivers.
        Assert.Equal([3, 108, 5, 16, 55, 56, 1], first.Received.Select(message => (int)message.MsgType));
        // The push is at index 5 for the first client and at 3 for the second, who has got neither
        // 16 nor 55. Order sorts by account, so Ada, who was made first, needs the lower id.
        Assert.Equal([(ada.Id, first.Received[5].Seq), (bo.Id, second.Received[3].Seq)], acknowledged.Order());
    }

    [Fact]
    public async Task A_handler_may_refuse_with_data_and_its_fault_ends_nothing()
    {
        // The payload chooses the fault: with content a refusal that carries data, without it an
        // unexpected exception. The first becomes code 1014 and keeps its EventId, the second
        // becomes 800 and a line in the log.
        Switches.Map(LumoMsgType.ClickActionReq, click => click.Payload.Length > 0
            ? throw new Refusal("motionPay") { Payload = new ClickActionResp { EventId = 9 } }
            : throw new InvalidOperationException("Out of order"));
        using var client = await Join(Person());

        Assert.Equal("800", (await client.ResultAsync(LumoMsgType.ClickActionReq)).Code);
        Assert.Contains(_log, line => line.Contains("Out of order"));
        // ActionId must not be zero: protobuf leaves out default values, and an empty payload
        // would take the other branch.
        var reply = await client.AskAsync<ClickActionResp>(LumoMsgType.ClickActionReq,
            new ClickActionReq { ActionId = 1 });
        Assert.Equal(("1014", 9UL), (reply.Resp.Code, reply.EventId));
    }

    [Fact]
    public async Task A_second_connection_replaces_the_first_silently()
    {
        var ada = Person();
        using var first = await Join(ada);
        var place = await Enter(ada);
        using var second = new ScriptedClient(Server.Endpoints.World);

        Assert.Equal(ReenterWorldTypeEnum.Available, (await second.SignInAsync(ada.Token)).ReenterWorldType);
        await first.EndAsync();
        // Silently means that no ForceDisconnectPushReq is among what the first client has
        // received.
        Assert.Equal([LumoMsgType.LoginResp, LumoMsgType.TeamPushReq], first.Received.Select(message => message.MsgType));
        Switches.Do("toast", "Still here");
        Assert.Equal("Still here", (await second.PushAsync<CommonPushReq>(LumoMsgType.CommonPushReq)).Resp.Desc);
        Assert.Equal(UserOnlineStatus.Idle, await InLoop(() => Visitors.StatusOf(ada.Id)));
        // The place passes to the new connection without being left in between.
        Assert.Empty(place.Left);
    }

    /// <summary>
    /// The dead token is noticed at the next heartbeat, which gets 904. From then on the connection
    /// counts as not signed in, hence 900, and the place has been left once, as a logout.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public async Task A_dead_token_ends_its_connection_and_only_a_sign_in_elsewhere_is_announced(bool elsewhere)
    {
        var ada = Person();
        using var client = await Join(ada);
        var place = await Enter(ada);

        if (elsewhere) Switches.Do("other-device");
        else await Post(ada, "/logout");

        Assert.Equal("904", (await client.BeatAsync()).Resp.Code);
        Assert.Equal("900", (await client.ResultAsync(LumoMsgType.ExitWorldReq)).Code);
        Assert.Equal(elsewhere, client.Received.Any(message => message.MsgType == LumoMsgType.ForceDisconnectPushReq));
        Assert.Equal([PlayerChangeReason.UserLogout], place.Left);
        Assert.Equal(OnlineStatus.Offline, Server.Backend.Presence[ada.Id]);
        // The connection has still answered above, so its end is awaited after a second on the
        // fake clock.
        await Wait(1);
        await client.EndAsync();
        using var again = new ScriptedClient(Server.Endpoints.World);
        Assert.Equal("903", (await again.SignInAsync(ada.Token)).Resp.Code);
    }

    /// <summary>
    /// Both sides of the limit: after 119 seconds place and busy status are still there, after 120
    /// both are gone.
    /// </summary>
    [Theory]
    [InlineData(119, true)]
    [InlineData(120, false)]
    public async Task Place_and_status_are_held_for_two_minutes(int seconds, bool held)
    {
        var ada = Person();
        using var lost = await Join(ada);
        var place = await Enter(ada);
        (await Post(ada, "/user/online-status/modify", ("status", 2))).Ok();
        // Continuations run elsewhere, so the test does not go on inside the server's event. The
        // handler is added before the socket drops, or the change could be missed.
        var offline = new TaskCompletionSource<OnlineStatus>(TaskCreationOptions.RunContinuationsAsynchronously);
        Server.Backend.Presence.Changed += (_, status) => offline.TrySetResult(status);

        Switches.Do("drop-socket", $"{ada.Id}");
        // The clock may move only after the server has noticed the loss. Otherwise the two minutes
        // would begin too late and the seconds below would not be exact.
        Assert.Equal(OnlineStatus.Offline, await offline.Task.WaitAsync(TimeSpan.FromMinutes(2)));
        await Wait(seconds);
        using var back = new ScriptedClient(Server.Endpoints.World);
        Assert.Equal(held, (await back.SignInAsync(ada.Token)).ReenterWorldType == ReenterWorldTypeEnum.Available);
        // 119 and 5 seconds make 124, past the limit, so a timer left over from the loss would
        // show here by ending the place.
        await Wait(5);

        Assert.Equal(held ? "0" : "1006", (await back.ResultAsync(LumoMsgType.GetUserWorldInfoReq)).Code);
        Assert.Equal(held ? UserOnlineStatus.Busy : UserOnlineStatus.Idle,
            await InLoop(() => Visitors.StatusOf(ada.Id)));
        await back.ResultAsync(LumoMsgType.ExitWorldReq);
        // Exactly one reason in either case: a held place is left by the exit request, a lost one
        // was left when its time ran out, and the exit adds nothing.
        Assert.Equal([held ? PlayerChangeReason.UserExitWorld : PlayerChangeReason.UserLogout], place.Left);
    }

    [Fact]
    public async Task A_minute_of_silence_ends_a_connection()
    {
        using var silent = await Join(Person());
        using var beating = await Join(Person());

        // Two steps of 59 seconds make 118 for the silent client, but just 59 since the last
        // heartbeat of the other, which stays below the minute.
        await Wait(59);
        await beating.BeatAsync();
        await Wait(59);

        await silent.EndAsync();
        Assert.Equal("0", (await beating.BeatAsync()).Resp.Code);
    }

    [Fact]
    public async Task A_restart_ends_connections_and_keeps_tokens()
    {
        var ada = Person();
        using var before = await Join(ada);
        await Enter(ada);

        await Server.RestartAsync();
        await before.EndAsync();
        using var after = new ScriptedClient(Server.Endpoints.World);
        // Equality with a reply that has nothing but its code shows that the token still works
        // while the place is gone.
        Assert.Equal(new LoginResp { Resp = new() { Code = "0" } }, await after.SignInAsync(ada.Token));
    }

    [Fact]
    public async Task Rules_meet_socket_requests()
    {
        using var client = await Join(Person());
        // Adds a rule that holds for one request and then sends that request. The Seq returned
        // lets the caller wait for, or rule out, its reply.
        ulong Ask(Outcome outcome, string value = "")
        {
            Switches.Add(new Rule("EXIT_WORLD_REQ", outcome, value) { Times = 1 });
            return client.Send(LumoMsgType.ExitWorldReq);
        }

        Assert.Equal("800", ScriptedClient.ResultOf(await client.ReplyAsync(Ask(Outcome.Fail))).Code);
        Assert.Equal("1034", ScriptedClient.ResultOf(await client.ReplyAsync(Ask(Outcome.Code, "1034"))).Code);
        var broken = await client.ReplyAsync(Ask(Outcome.Body));
        // The reply arrives as a frame, but its payload cannot be parsed.
        Assert.Throws<InvalidProtocolBufferException>(() => ScriptedClient.ResultOf(broken));

        // Both are under way at once, and the heartbeat is answered all the same, so a delayed
        // reply does not block the connection. The 2000 are milliseconds, which Wait(2) lets pass.
        var (slow, held) = (Ask(Outcome.Slow, "2000"), Ask(Outcome.Hold));
        await client.BeatAsync();
        Assert.DoesNotContain(client.Received, message => message.AckId == slow);
        await Wait(2);
        await client.ReplyAsync(slow);
        Assert.DoesNotContain(client.Received, message => message.AckId == held);
        // Clearing the rules lets go of the held reply; time alone has not.
        Switches.Clear();
        await client.ReplyAsync(held);

        Switches.Map(LumoMsgType.InvitationReq, _ => new InvitationResp { CountdownDuration = 30 });
        Assert.Equal(30, (await client.AskAsync<InvitationResp>(LumoMsgType.InvitationReq)).CountdownDuration);
        Ask(Outcome.Drop);
        await client.EndAsync();
    }

    /// <summary>
    /// In the first three the leading byte equals the number of bytes behind it, as 02 before 0F
    /// 01, so the end of the bad frame is known and the connection goes on. In the others it does
    /// not, and the connection ends.
    /// </summary>
    [Theory]
    [InlineData("02 0F 01", false)]
    [InlineData("05 08 01 10 E7 07", false)]
    [InlineData("08 08 01 10 3A 1A 02 0A 7F", false)]
    [InlineData("FF FF FF FF FF", true)]
    [InlineData("81 80 40", true)]
    [InlineData("80 80 80 80 08", true)]
    public async Task Malformed_frames_are_logged_and_harm_nobody_else(string bytes, bool ends)
    {
        using var bystander = await Join(Person());
        using var client = await Join(Person());

        client.SendBytes(Hex(bytes));
        await (ends ? client.EndAsync() : client.BeatAsync());

        // One line for one bad frame; the bystander must not cause another.
        Assert.Single(_log, line => line.StartsWith("Connection "));
        Assert.Equal("0", (await bystander.BeatAsync()).Resp.Code);
    }

    [Fact]
    public async Task A_peer_that_never_reads_is_cut_off()
    {
        var ada = Person();
        var online = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        Server.Backend.Presence.Changed += (_, _) => online.TrySetResult();
        // A bare socket that nobody reads from, with a small buffer, so that what the server sends
        // soon piles up on its side.
        using var deaf = new TcpClient { ReceiveBufferSize = 4096 };
        await deaf.ConnectAsync(Server.Endpoints.World);
        deaf.GetStream().WriteFrame(new LumoMsg
        {
            Seq = 1,
            MsgType = LumoMsgType.LoginReq,
            Payload = new LoginReq { Token = ada.Token }.ToByteString(),
        });
        // The pushes go to an account, so the sign-in has to be through before they start.
        await online.Task.WaitAsync(TimeSpan.FromMinutes(2));

        var notice = new CommonPushReq { Resp = new() { Desc = new string('x', 1 << 20) } };
        // 40 notices of 1 MiB each make about 40 MiB.
        for (var i = 0; i < 40; i++)
        {
            Switches.Push(ada.Id, LumoMsgType.CommonPushReq, notice);
        }

        Assert.True(await InLoop(() => _log.Any(line => line.EndsWith("too much is waiting."))));

        // What they will never read does not count against them when they come back.
        var share = Server.Backend.Shares.Of(ada.Id);
        // The debt is released some time after the cut, so it is polled.
        Assert.True(SpinWait.SpinUntil(() => share.Owe(0), TimeSpan.FromMinutes(1)));
        using var back = await Join(ada);
        Assert.Equal("0", (await back.BeatAsync()).Resp.Code);
    }

    /// <summary>LUMO_FUZZ sets the number of frames for a long run.</summary>
    [Fact]
    public async Task Generated_frames_break_nothing()
    {
        // A fixed seed gives the same frames in every run, so a failure can be repeated.
        var random = new Random(1);
        using var client = await Join(Person());
        // Without this the limit on requests could stop the flood.
        Server.Options.RequestRate = int.MaxValue;
        for (var i = int.Parse(Environment.GetEnvironmentVariable("LUMO_FUZZ") ?? "3000"); i > 0; i--)
        {
            var noise = new byte[random.Next(12)];
            random.NextBytes(noise);
            var (type, payload) = ((LumoMsgType)random.Next(-2, 110), ByteString.CopyFrom(noise));
            var body = new LumoMsg { Seq = (ulong)i, MsgType = type, Payload = payload }.ToByteArray();
            // Every second frame gets one byte overwritten, which may leave its value as it was.
            // The length in front stays true, so the stream keeps in step.
            if (i % 2 == 0) body[random.Next(body.Length)] = (byte)random.Next(256);
            // One byte holds the length, as the body stays far below 128 bytes with at most 11
            // bytes of noise.
            client.SendBytes([(byte)body.Length, .. body]);
            // With 3000 frames this falls on 2001, 1001 and 1, so the last heartbeat comes behind
            // the last frame and the log is complete.
            if (i % 1000 == 1) Assert.Equal("0", (await client.BeatAsync()).Resp.Code);
        }

        Assert.DoesNotContain(_log, line => line.Contains("Exception"));
        // The upper bound shows that thousands of bad frames do not write a line each.
        Assert.InRange(_log.Count, 2, 10);
    }

    Task<ScriptedClient> Join(User user) => ScriptedClient.JoinAsync(Server.Endpoints.World, user.Token);

    /// <summary>
    /// Puts a place straight into the visitor's state, without a map. The user must have joined, or
    /// Find has nobody to give.
    /// </summary>
    Task<Place> Enter(User user) => InLoop(() => (Place)(Visitors.Find(user.Id)!.Place = new Place()));

    /// <summary>
    /// The task is run by the world's loop, behind what was posted before. An exception in the work
    /// reaches the awaiting test and not the loop, and the test's continuation does not occupy the
    /// loop.
    /// </summary>
    Task<T> InLoop<T>(Func<T> work)
    {
        var task = new Task<T>(work, TaskCreationOptions.RunContinuationsAsynchronously);
        Server.Backend.World.Post(task.RunSynchronously);
        return task;
    }

    /// <summary>In the loop, so that the timers of earlier work exist.</summary>
    Task Wait(int seconds) => InLoop(() =>
    {
        _clock.Advance(TimeSpan.FromSeconds(seconds));
        return true;
    });

    sealed class Place : IWorldPlace
    {
        /// <summary>
        /// Reasons are added and not replaced, so leaving twice fails the exact comparisons.
        /// </summary>
        public List<PlayerChangeReason> Left { get; } = [];

        public GetUserWorldInfoResp Describe() => new();

        public void Pause()
        {
        }

        public void Leave(PlayerChangeReason reason) => Left.Add(reason);
    }
}
