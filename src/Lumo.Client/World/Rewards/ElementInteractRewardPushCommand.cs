/*
 * Spreads the rewards for using things on the map. Leaves go out as one notification with the new
 * total, friendship rewards go one by one to FriendshipChangeProxy, and then the push is
 * acknowledged.
 */
using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.World;
using Lumo.App.Net.TCP;
using Lumo.NativeServices;

namespace Lumo.App;

/// <summary>Using a thing has earned leaves, or has brought people closer.</summary>
[ReceiveNoti(LumoNotification.RECEIVE_ELEMENTINTERACTREWARD_PUSH)]
[ProtoDeserialization(
    typeof(ElementInteractRewardPushReq), LumoMsgType.None, LumoMsgType.ElementInteractRewardPushReq)]
public class ElementInteractRewardPushCommand : PushCommand<ElementInteractRewardPushReq>
{
    protected override void OnPush(ElementInteractRewardPushReq push, ulong seq)
    {
        foreach (var reward in push.LeafReward)
        {
            // Increases of zero are not logged, but still travel in the notification below.
            if (reward.LeafIncrease != 0)
                LumoAnalyticService.Instance.LogEvent(
                    LumoAnalyticConsts.WORLD_SPARKLE_SUCCESS, "place_id", () => $"{reward.ElementId}");
        }

        // Sent even when the push has no leaf rewards, so the total is still passed on.
        SendNotification(
            LumoNotification.LEAFCOUNTCHANGE, new LeafRewardChangeInfo(push.LeafCurrent, [.. push.LeafReward]));
        foreach (var reward in push.FriendshipReward) FriendshipChangeProxy.ParseData(reward);
        Acknowledge(seq);
    }
}
