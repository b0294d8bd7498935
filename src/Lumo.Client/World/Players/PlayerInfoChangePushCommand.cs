/*
 * Applies changes of pose and friendship to avatars that are already on the map. One push can name
 * several people, and several kinds of change for each; poses go to Poses, friendship through the
 * user record to the name bubble and a notification.
 */
using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.World;
using Lumo.App.Data;
using Lumo.App.Net.TCP;
using Lumo.Character;

namespace Lumo.App;

/// <summary>Somebody has become a friend, or stands and walks in another way.</summary>
[ReceiveNoti(LumoNotification.RECEIVE_PLAYERINFOCHANGE_PUSH)]
[ProtoDeserialization(typeof(PlayerInfoChangedPushReq), LumoMsgType.None, LumoMsgType.PlayerInfoChangedPushReq)]
public class PlayerInfoChangePushCommand : PushCommand<PlayerInfoChangedPushReq>
{
    protected override void OnPush(PlayerInfoChangedPushReq push, ulong seq)
    {
        foreach (var changed in push.ChangedInfo)
        {
            // Missing info counts as id 0. The later uses of changed.Info rely on no avatar having
            // that id.
            var userId = (long)(changed.Info?.Id ?? 0);
            if (userId == CharacterManager.OwnId) continue;
            if (CharacterManager.Instance.GetController(userId).OrNull() is not { } avatar) continue;
            foreach (var type in changed.Type)
            {
                // Here playAway is true, unlike when an avatar is first loaded, so a new Afk pose
                // may also be played.
                if (type == PlayerInfoChangeType.PoseStatus)
                    Poses.IteratePose(avatar, changed.Info!.PoseList, playAway: true);
                else if (type == PlayerInfoChangeType.FriendStatus) ChangeFriendship(avatar, changed.Info!);
            }
        }
    }

    void ChangeFriendship(LumoCharaCon avatar, PlayerInfo info)
    {
        avatar.FriendStatus = info.FriendStatus;
        // The push gives only status and level here, so the name for the bubble is taken from the
        // record that UpdateData returns.
        var person = UserDataManager.Instance.UpdateData(new()
        {
            id = avatar.UserId,
            friendStatus = info.FriendStatus,
            friendshipLevel = (int)info.FriendshipLevel,
        });
        CharacterBubbleManager.Instance.ShowName(avatar.UserId, person?.name ?? "");
        // Sent last, so that listeners are told after avatar and record have been updated.
        SendNotification(LumoNotification.PLAYERFRIENDSHIPLEVELCHANGE, avatar.UserId);
    }
}
