using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.Friend;
using Com.Orvin.Protobuf.World;
using Lumo.App.Data;
using Lumo.App.Net.TCP;
using Lumo.Character;

namespace Lumo.App;

/// <summary>Somebody has become the user's friend, or no longer is one. Only the good news gets a banner.</summary>
[ReceiveNoti(LumoNotification.RECEIVE_FRIEND_STATUS_CHANGE_PUSH)]
[ProtoDeserialization(typeof(FriendStatusChangedPushReq), LumoMsgType.None, LumoMsgType.FriendStatusChangedPushReq)]
public class FriendStatusChangePushCommand : PushCommand<FriendStatusChangedPushReq>
{
    const float BannerSeconds = 10;

    protected override void OnPush(FriendStatusChangedPushReq push, ulong seq)
    {
        DebugTool.D($"{push.Name} 与你的好友关系变更为 {push.FriendStatus}", this);
        var isFriend = push.FriendStatus == FriendStatus.Enable;
        if (isFriend) Announce(push);

        var friend = UserDataManager.Instance.UpdateData(new()
        {
            id = push.UserId,
            name = push.Name,
            avatar = push.Avatar,
            friendApplyStatus = isFriend ? FriendApplyStatus.Friends : FriendApplyStatus.None,
            friendshipLevel = push.FriendshipLevel,
            friendStatus = push.FriendStatus,
            friendsCount = CountOf(push.UserId, isFriend),
        });
        if (CharacterManager.OwnId is { } own)
            UserDataManager.Instance.UpdateData(new() { id = own, friendsCount = CountOf(own, isFriend) });
        CharacterBubbleManager.Instance.ShowName(push.UserId, friend?.name ?? push.Name);
        SendNotification(LumoNotification.FRIENDSHIPCHANGE, push);
    }

    /// <summary>
    /// Only the newest friend has a banner: after accepting many requests in a row, the head of every page would be covered
    /// for minutes.
    /// </summary>
    static void Announce(FriendStatusChangedPushReq push)
    {
        var (banners, news) = (UINotificationManager.Instance,
            Locale.GetText(LocaleKey.FriendStatusChangePushCommand_OnResponse_notiData_content));
        if (banners.Queue.FirstOrDefault(banner => banner.content == news) is { } former) banners.RemoveNotification(former);
        banners.CreateNotification(new()
        {
            notiType = UINotificationType.Single,
            isAvatar = true,
            picture = push.Avatar,
            title = push.Name,
            content = news,
            countdown = BannerSeconds,
            agreeCallback = UINotificationData.Leave,
        });
    }

    /// <summary>How many friends somebody has now; not given for who is not known here.</summary>
    static int CountOf(long userId, bool isOneMore) => UserDataManager.Instance.GetData(userId) is { } person
        ? Math.Max(person.friendsCount + (isOneMore ? 1 : -1), 0)
        : -1;
}
