/*
 * Passes friendship rewards to FriendshipChangeProxy, acknowledges the push and announces the
 * change.
 */
using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.World;
using Lumo.App.Net.TCP;

namespace Lumo.App;

/// <summary>Playing together has brought the user closer to somebody.</summary>
[ReceiveNoti(LumoNotification.RECEIVE_FRIENDSHIPREWARD_PUSH)]
[ProtoDeserialization(typeof(FriendshipRewardPushReq), LumoMsgType.None, LumoMsgType.FriendShipRewardPushReq)]
public class FriendshipRewardPushCommand : PushCommand<FriendshipRewardPushReq>
{
    protected override void OnPush(FriendshipRewardPushReq push, ulong seq)
    {
        foreach (var reward in push.FriendshipReward) FriendshipChangeProxy.ParseData(reward);
        Acknowledge(seq);
        // Comes after the rewards, so that listeners find the records updated. It is sent even if
        // no level has risen.
        SendNotification(LumoNotification.PLAYERFRIENDSHIPLEVELCHANGE, push.UserId);
    }
}
