using Com.Orvin.Protobuf.Common;
using Google.Protobuf;
using Lumo.Protocol;

namespace Lumo.Client.Tests;

public class HostileServerTests : WorldConnectionTest
{
    readonly RawPeer _peer = new();
    readonly FrameReader _reader;

    public HostileServerTests()
    {
        HostTable.MapSocket("world.lumo.test", _peer.EndPoint);
        Assert.True(Settle(Network.ConnectSocket()));
        _peer.Accept();
        Assert.Equal(0, _peer.Stream.ReadByte());
        _reader = new FrameReader(_peer.Stream);
    }

    public override void Dispose()
    {
        _peer.Dispose();
        base.Dispose();
    }

    [Fact]
    public void Frames_that_make_no_sense_are_dropped_and_the_next_one_counts()
    {
        var login = Network.Login();
        var seq = NextRequest().Seq;
        string[] frames =
        [
            "00", // an envelope of defaults
            "02 1A7F", // a payload beyond the end
            "02 0000", // field number 0
            "FFFFFFFF0F", // a length that reads as negative
            "03 10F707", // an unknown type
            "06 1001 1A020A7F", // a heartbeat reply with a broken payload
            "02 1001", // one without a result
            "13 1001 1A0F 0A030A0130 20FFFFFFFFFFFFFFFF7F", // one with a time beyond all calendars
        ];

        _peer.Stream.Write(Convert.FromHexString(string.Concat(frames).Replace(" ", "")));
        Reply(LumoMsgType.LoginResp, seq);

        Assert.True(Settle(login).success);
        Assert.Equal(3, Logged.Count(line => line.Contains("was dropped")));
        ExpectLogged("The payload of HeartBeatResp is unreadable");
        ExpectLogged("HeartBeatResp came without a result");
    }

    [Fact]
    public void Who_is_let_in_and_hung_up_on_in_the_same_moment_tries_again()
    {
        var link = Network.SocketPlayer!.Socket!;
        Network.ConnectAndLogin();
        Reply(LumoMsgType.LoginResp, NextRequest().Seq);
        _peer.Stream.Dispose();
        Assert.True(SpinWait.SpinUntil(() => link.HungUp.IsCancellationRequested, TimeSpan.FromSeconds(30)));

        Assert.InRange(NextAttempt(), 0, 2);
    }

    [Theory]
    [InlineData("FFFFFFFFFF", "malformed varint.")]
    [InlineData("FFFFFFFF07", "longer than")]
    public void After_a_broken_prefix_the_heartbeat_finds_the_link_dead(string prefix, string reason)
    {
        _peer.Stream.Write(Convert.FromHexString(prefix));

        Settle(() => Logged.Any(line => line.Contains(reason)));
        Assert.Equal(41, NextAttempt(), 0.2);
    }

    [Fact]
    public void A_reply_of_the_wrong_type_leaves_the_time_out_running()
    {
        var login = Network.Login();
        Reply(LumoMsgType.EnterMapResp, NextRequest().Seq);
        Settle(() => Logged.Any(line => line.StartsWith("Response: EnterMapResp")));

        Advance(15.1);

        Assert.Equal("C_101", Settle(login).code);
    }

    [Fact]
    public void A_server_that_does_not_read_costs_the_connection_and_not_the_frame()
    {
        var connection = Network.SocketPlayer!.Socket!;
        var large = new LumoMsg { Payload = ByteString.CopyFrom(new byte[1 << 20]) };

        for (var i = 0; i < 200 && connection.IsConnected; i++)
        {
            connection.Write(large);
            Loop.Step(0);
        }

        ExpectLogged("SocketConnection.Write failed");
        Assert.Equal(1, NextAttempt(), 0.05);
    }

    [Fact]
    public void The_messages_of_one_frame_arrive_in_order_even_when_the_connection_is_closed_in_it()
    {
        var connection = Network.SocketPlayer!.Socket!;
        ulong[] numbers = [1, 2, 3];

        foreach (var number in numbers) connection.Write(new LumoMsg { Seq = number });
        connection.Close();

        var (reader, arrived) = (new FrameReader(_peer.Stream), new List<ulong>());
        while (reader.Read() is { } frame) arrived.Add(LumoMsg.Parser.ParseFrom(frame.Body.Span).Seq);
        Assert.Equal(numbers, arrived.TakeLast(3));
    }

    [Fact]
    public void A_flood_is_taken_in_portions_and_nothing_of_it_is_lost()
    {
        const int count = 3000;
        var heard = 0;
        Network.SocketPlayer!.PlayerApp.RegisterObserver(LumoNotification.RECEIVE_HEARTBEAT, this, _ => heard++);
        var beat = new HeartBeatResp { Resp = new() { Code = "0", Desc = new string('x', 10_000) } };
        var frame = new LumoMsg { MsgType = LumoMsgType.HeartBeatResp, Payload = beat.ToByteString() };
        var flood = Task.Run(() => Enumerable.Range(0, count).ToList().ForEach(_ => _peer.Stream.WriteFrame(frame)));

        var (before, most) = (0, 0);
        Settle(() =>
        {
            (most, before) = (Math.Max(most, heard - before), heard);
            SpinWait.SpinUntil(() => flood.IsCompleted, 5);
            return heard == count;
        });

        Assert.InRange(most, 1, 27);
    }

    LumoMsg NextRequest() => LumoMsg.Parser.ParseFrom(_reader.Read()!.Value.Body.Span);

    void Reply(LumoMsgType type, ulong ack) => _peer.Stream.WriteFrame(new LumoMsg
    {
        MsgType = type,
        AckId = ack,
        Payload = new TemplateResp { Resp = new() { Code = "0" } }.ToByteString(),
    });
}
