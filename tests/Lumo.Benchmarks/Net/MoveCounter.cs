/*
 * Counts move pushes by registering itself with the router of the client's socket, so the socket
 * player must exist before one is made.
 */
using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.World;
using Google.Protobuf;
using Lumo.App;
using Lumo.App.Net.TCP;

namespace Lumo.Benchmarks;

/// <summary>Counts the moves of others that reach the client.</summary>
[ProtoDeserialization(typeof(MovePushReq), LumoMsgType.None, LumoMsgType.MovePushReq)]
sealed class MoveCounter : PushCommand<MovePushReq>
{
    public MoveCounter() => ClientBench.Network.SocketPlayer!.Router.Register(this);

    public int Count { get; private set; }

    public ulong LastSender { get; private set; }

    /// <summary>
    /// The sender number also serves as the sequence number, so a caller who numbers its messages
    /// can see from LastSender how far they have come.
    /// </summary>
    public static LumoMsg Move(ulong sender) => new()
    {
        Seq = sender,
        MsgType = LumoMsgType.MovePushReq,
        Payload = new MovePushReq { SenderId = sender, MapId = 1, Location = { 1, 2, 3 }, Angle = { 0, 90, 0 } }
            .ToByteString(),
    };

    protected override void OnPush(MovePushReq push, ulong seq) => (Count, LastSender) = (Count + 1, push.SenderId);
}
