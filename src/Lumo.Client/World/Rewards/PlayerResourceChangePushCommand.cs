/*
 * Offers resource changes from the server as a static event, to which CollectRewards subscribes.
 */
using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.Item;
using Lumo.App.Net.TCP;

namespace Lumo.App;

[ReceiveNoti(LumoNotification.RECEIVE_PLAYERRESOURCECHANGE_PUSH)]
[ProtoDeserialization(
    typeof(PlayerResourceChangedPushReq), LumoMsgType.None, LumoMsgType.PlayerResourceChangedPushReq)]
public class PlayerResourceChangePushCommand : PushCommand<PlayerResourceChangedPushReq>
{
    /// <summary>
    /// A static event outlives its subscribers, so a reset drops them all.
    /// </summary>
    static PlayerResourceChangePushCommand() => Loop.OnReset(() => onPlayerResourceChange = null);

    public static event Action<PlayerResourceChangedPushReq>? onPlayerResourceChange;

    /// <summary>
    /// Without subscribers the push has no effect here.
    /// </summary>
    protected override void OnPush(PlayerResourceChangedPushReq push, ulong seq) =>
        onPlayerResourceChange?.Invoke(push);
}
