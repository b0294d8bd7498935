using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.Friend;
using Com.Orvin.Protobuf.World;
using Lumo.App.Data;
using Lumo.App.Net.TCP;
using Lumo.Character;

namespace Lumo.App;

/// <summary>Somebody has become the user's friend.</summary>
[ReceiveNoti(LumoNotification.RECEIVE_FRIEND_STATUS_CHANGE_PUSH)]
[ProtoDeserialization(typeof(FriendStatusChangedPushReq), LumoMsgType.None, LumoMsgType.FriendStatusChangedPushReq)]
public class FriendStatusChangePushCommand : PushCommand<FriendStatusChangedPushReq>
{
    const float BannerSeconds = 10;
    const int Friends = 2;

    protected override void OnPush(FriendStatusChangedPushReq push, ulong seq)
    {
        DebugTool.D($"{push.Name} 与你的好友关系变更为 {push.FriendStatus}", this);
        if (push.FriendStatus != FriendStatus.Enable) return;

        UINotificationManager.Instance.CreateNotification(new()
        {
            notiType = UINotificationType.Single,
            isAvatar = true,
            picture = push.Avatar,
            title = push.Name,
            content = Locale.GetText(LocaleKey.FriendStatusChangePushCommand_OnResponse_notiData_content),
            countdown = BannerSeconds,
        });
        var people = UserDataManager.Instance;
        var friend = people.UpdateData(new()
        {
            id = (long)push.UserId,
            name = push.Name,
            avatar = push.Avatar,
            friendApplyStatus = Friends,
            friendshipLevel = (int)push.FriendshipLevel,
            friendStatus = FriendStatus.Enable,
            friendsCount = people.GetData((long)push.UserId)?.friendsCount + 1 ?? -1,
        });
        if (CharacterManager.OwnId is { } own && people.GetData(own) is { } user)
            people.UpdateData(new() { id = own, friendsCount = user.friendsCount + 1 });
        CharacterBubbleManager.Instance.ShowName((long)push.UserId, friend?.name ?? push.Name);
    }
}
