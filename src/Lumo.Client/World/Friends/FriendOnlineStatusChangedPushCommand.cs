using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.World;
using Lumo.App.Net.TCP;

namespace Lumo.App;

/// <summary>A friend has come or gone. Open lists of friends observe the notice.</summary>
[ReceiveNoti(LumoNotification.RECEIVE_FRIEND_ONLINE_STATUS_CHANGED_PUSH)]
[ProtoDeserialization(
    typeof(FriendOnlineStatusChangedPushReq), LumoMsgType.None, LumoMsgType.FriendOnlineStatusChangedPushReq)]
public class FriendOnlineStatusChangedPushCommand : PushCommand<FriendOnlineStatusChangedPushReq>
{
    protected override void OnPush(FriendOnlineStatusChangedPushReq push, ulong seq) =>
        SendNotification(LumoNotification.FRIENDONLINESTATUSCHANGE, push);
}
