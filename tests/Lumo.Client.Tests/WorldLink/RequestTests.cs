/*
 * Checks how the world client pairs requests with replies, gives up on them and acknowledges
 * pushes. The constructor joins the world, so a test starts on a live connection. Rules set on the
 * server's switches then hold, map or spoil replies, while the test moves time on and settles the
 * tasks that Network returned. What counts is read from three places: the result, the log and the
 * messages the server heard.
 */
using Lumo.App.Data;
using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.Im;
using Com.Orvin.Protobuf.World;
using Lumo.App;
using Lumo.App.Net.TCP;
using Lumo.Server;

namespace Lumo.Client.Tests;

public class RequestTests : WorldConnectionTest
{
    public RequestTests() => Join();

    [Fact]
    public void Replies_find_their_requests_by_number_in_any_order()
    {
        // Echoing the InviteeId lets a reply show which request it belongs to.
        Server.Switches.Map(LumoMsgType.InvitationReq,
            request => new InvitationResp { InviteeId = InvitationReq.Parser.ParseFrom(request.Payload).InviteeId });
        // With Times = 1 the rule holds the first invitation, so InviteFriend(1) must be sent
        // before InviteFriend(2).
        var hold = Server.Switches.Add(new Rule("INVITATION_REQ", Outcome.Hold) { Times = 1 });

        var (slow, quick, other) = (Network.InviteFriend(1), Network.InviteFriend(2), Network.ExitWorld());

        // The tuple is evaluated from left to right, so slow is looked at after the two later
        // requests have been answered.
        Assert.Equal((2L, true, false), (Settle(quick)!.InviteeId, Settle(other), slow.IsCompleted));
        hold.Dispose();
        Assert.Equal(1, Settle(slow)!.InviteeId);
    }

    [Fact]
    public void A_request_times_out_after_15_seconds_of_frames_and_its_late_reply_changes_nothing()
    {
        var hold = Server.Switches.Add(new Rule("INVITATION_FRIEND_LIST_REQ", Outcome.Hold));
        var request = Network.SendRequest<InvitationFriendListModule>();

        // 14.9 seconds run, the 60 paused ones do not count, and the last 0.15 pass the limit of
        // 15.
        Advance(14.9);
        Loop.SetPaused(true);
        Advance(60);
        Loop.SetPaused(false);
        Frames(2);
        Assert.False(request.IsCompleted);
        Advance(0.15);

        Assert.True(request.IsCompleted);
        hold.Dispose();
        // The late reply must have reached the client before the result is read again, or the test
        // would prove nothing about it.
        Settle(() => Logged.Any(line => line.StartsWith("Response: InvitationFriendListResp")));
        var result = Settle(request);
        Assert.Equal((false, "C_101", LumoNetError.TimeOut), (result.success, result.code, result.error));
        Assert.Equal("C_101", Assert.IsType<InvitationFriendListResp>(result.data).Resp.Code);
    }

    /// <summary>
    /// A refusal keeps the server's code, 1063 here, while both bad bodies end as E_1.
    /// </summary>
    [Theory]
    [InlineData(Outcome.Code, "1063", "1063")]
    [InlineData(Outcome.Body, "", "E_1")]
    [InlineData(Outcome.Body, "\x10\x01", "E_1")]
    public void A_refused_unreadable_or_resultless_reply_ends_the_wait_at_once(
        Outcome outcome, string value, string code)
    {
        Server.Switches.Add(new Rule("INVITATION_REQ", outcome, value));

        var result = Settle(Network.SendRequest<InvitationModule>());

        Assert.Equal((false, code), (result.success, result.code));
        // The rule has no Times, so it meets this second request too; InviteFriend turns the
        // failure into null.
        Assert.Null(Settle(Network.InviteFriend(5)));
        Assert.NotEmpty(result.error!);
        Assert.Equal(result.error, Toast);
    }

    [Fact]
    public void Numbers_in_use_are_passed_over_until_eleven_have_collided()
    {
        var (connection, command) = (Network.SocketPlayer!.Socket!, new Recorder());
        List<ulong> numbers = [];

        for (var i = 0; i < 12; i++)
        {
            // AddRequest overwrites seq with the number it settled on, so the loop starts from 7
            // again in each round.
            var seq = 7ul;
            if (connection.AddRequest(command, ref seq)) numbers.Add(seq);
        }

        // The numbers fit a try that multiplies by 100 and adds its index: 7 gives 700, then 700 *
        // 100 + 1 = 70001, then 70001 * 100 + 2 = 7000102. The twelfth request finds its eleven
        // candidates taken and is answered with C_100.
        ulong[] first = [700, 70001, 7000102];
        Assert.Equal(first, numbers[..3]);
        Assert.Equal(11, numbers.Count);
        Assert.Equal(["C_100"], command.Codes);
    }

    [Fact]
    public void A_module_that_sent_nothing_does_not_wait_for_the_number_of_another()
    {
        TestRoom.Be(RoomMode.world);
        Assert.Equal("-1", Settle(Network.SendRequest<ActionStatusAckModule>("no acknowledgement")).code);

        // The move sends something of its own in between; the second attempt must still end with
        // -1 and not wait on that number.
        Network.Move(0, 0, 0, 0, 0, 0, MoveStatus.Moving);

        Assert.Equal("-1", Settle(Network.SendRequest<ActionStatusAckModule>("no acknowledgement")).code);
    }

    [Fact]
    public void Pushes_are_acknowledged_in_their_own_way_and_only_while_somebody_listens()
    {
        Push();
        Network.RegisterSocketListener<Listener>();
        // Registering twice must not acknowledge twice, and the single unload below ends the
        // listening. Of three rounds of pushes just the middle one is answered.
        Network.RegisterSocketListener<Listener>("again");
        Push();
        Network.UnLoadSocketListener<Listener>();
        Push();

        var (general, chat) =
            (Assert.Single(Heard(LumoMsgType.BasePushResp)), Assert.Single(Heard(LumoMsgType.ImMsgPushResp)));
        Assert.Contains($"Response: MapOfflinePushReq, Seq: {general.AckId}", Logged);
        Assert.Equal(new BasePushResp { AckId = general.AckId }, BasePushResp.Parser.ParseFrom(general.Payload));
        // The chat push leaves right after the other one, so its number is one higher; its
        // acknowledgement has no payload.
        Assert.Equal((general.AckId + 1, 0), (chat.AckId, chat.Payload.Length));
        Assert.Equal(DateTime.Now, new DateTime((long)chat.Seq), TimeSpan.FromHours(2));

        void Push()
        {
            Server.Switches.Push(UserId, LumoMsgType.MapOfflinePushReq, new MapOfflinePushReq());
            Server.Switches.Push(UserId, LumoMsgType.ImMsgPushReq, new ImMsgPushReq());
            RoundTrip();
            RoundTrip();
        }
    }

    /// <summary>
    /// Stands in for a real command when numbers are registered directly, and keeps the code of a
    /// response it is handed. The cast relies on the response type named in the attribute.
    /// </summary>
    [ProtoDeserialization(typeof(BaseResp), LumoMsgType.MoveReq, LumoMsgType.MoveResp)]
    sealed class Recorder : BaseNetCommand
    {
        public List<string> Codes { get; } = [];

        public override void OnResponse(Google.Protobuf.IMessage response, ulong ack, ulong seq) =>
            Codes.Add(((BaseResp)response).Code);
    }

    /// <summary>
    /// Has no body of its own: registering it brings in the two push commands named by its
    /// attributes.
    /// </summary>
    [RequireCommand(typeof(Offline))]
    [RequireCommand(typeof(Line))]
    sealed class Listener : ControllerModule;

    [ReceiveNoti(LumoNotification.RECEIVE_MAPOFFLINE_PUSH)]
    [ProtoDeserialization(typeof(MapOfflinePushReq), LumoMsgType.None, LumoMsgType.MapOfflinePushReq)]
    sealed class Offline : PushCommand<MapOfflinePushReq>
    {
        protected override void OnPush(MapOfflinePushReq push, ulong seq) => Acknowledge(seq);
    }

    /// <summary>
    /// Calls the same Acknowledge as Offline, so the different form of the answer does not come
    /// from the override.
    /// </summary>
    [ReceiveNoti(LumoNotification.RECEIVE_IMMESSAGE_PUSH)]
    [ProtoDeserialization(typeof(ImMsgPushReq), LumoMsgType.None, LumoMsgType.ImMsgPushReq)]
    sealed class Line : PushCommand<ImMsgPushReq>
    {
        protected override void OnPush(ImMsgPushReq push, ulong seq) => Acknowledge(seq);
    }
}
