/*
 * Passes the move on unfiltered as PLAYER_MOVE; WorldPlayerModule receives it and checks sender
 * and coordinates.
 */
using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.World;
using Lumo.App.Net.TCP;

namespace Lumo.App;

/// <summary>Somebody has moved.</summary>
[ReceiveNoti(LumoNotification.RECEIVE_PLAYERMOVE_PUSH)]
[ProtoDeserialization(typeof(MovePushReq), LumoMsgType.None, LumoMsgType.MovePushReq)]
public class PlayerMovePushCommand : PushCommand<MovePushReq>
{
    protected override void OnPush(MovePushReq push, ulong seq) =>
        SendNotification(LumoNotification.PLAYER_MOVE, push);
}
