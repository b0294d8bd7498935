using Com.Orvin.Protobuf.Creation;
using Com.Orvin.Protobuf.Friend;
using Com.Orvin.Protobuf.World;

namespace Lumo;

public class InviteFriendsScrollerController : CellListController<InvitationFriendInfo, FriendsCell>
{
    public FriendsCell friendsCell;
    public InvitationType invitationType;

    protected override FriendsCell Template => friendsCell;

    static LumoNetworkManager Network => LumoNetworkManager.Instance;

    public void OnFriendOnlineStatusChange(FriendOnlineStatusChangedPushReq change) =>
        Change(friend => friend.UserId == change.UserId, friend => friend.OnlineStatus = change.OnlineStatus);

    public void OnInvitationStatusChange(AcceptInvitationPushReq answer) => EndWaiting(answer.InviteeName);

    public void OnFreedomShootInvitationStatusChange(ReplyCreationInvitationPushReq answer) => EndWaiting(answer.InviteeName);

    public void OnFriendshipChange(FriendStatusChangedPushReq change) => Reload();

    protected override void Fill(FriendsCell cell, UIScrollViewData entry) =>
        cell.SetData((InvitationFriendInfo)entry.data!, invitationType, Pictures);

    protected override void OnCreated()
    {
        Network.LoggedIn += Reload;
        Network.RegisterNoticeObserver(
            LumoNotification.FRIENDONLINESTATUSCHANGE, nameof(OnFriendOnlineStatusChange), this,
            typeof(FriendOnlineStatusChangedPushReq));
        Network.RegisterNoticeObserver(
            LumoNotification.FRIENDSHIPCHANGE, nameof(OnFriendshipChange), this, typeof(FriendStatusChangedPushReq));
        Network.RegisterNoticeObserver(
            LumoNotification.INVITATIONSTATUSCHANGE, nameof(OnInvitationStatusChange), this, typeof(AcceptInvitationPushReq));
        Network.RegisterNoticeObserver(
            LumoNotification.FREEDOMSHOOT_INVITATIONSTATUSCHANGE, nameof(OnFreedomShootInvitationStatusChange), this,
            typeof(ReplyCreationInvitationPushReq));
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        Network.OrNull()?.LoggedIn -= Reload;
        Network.OrNull()?.RemoveNoticeObserver(LumoNotification.FRIENDONLINESTATUSCHANGE, this);
        Network.OrNull()?.RemoveNoticeObserver(LumoNotification.FRIENDSHIPCHANGE, this);
        Network.OrNull()?.RemoveNoticeObserver(LumoNotification.INVITATIONSTATUSCHANGE, this);
        Network.OrNull()?.RemoveNoticeObserver(LumoNotification.FREEDOMSHOOT_INVITATIONSTATUSCHANGE, this);
    }

    void Reload() => List.ReloadWhenFree();

    /// <summary>Who has refused, or has come and gone, can be invited again. The answer names no id.</summary>
    void EndWaiting(string name) => Change(friend => friend.Name == name, friend => friend.LastInviteTime = 0);

    /// <summary>In place: the user may be about to tap the next row.</summary>
    void Change(Predicate<InvitationFriendInfo> isMeant, Action<InvitationFriendInfo> change)
    {
        foreach (var entry in List.dataList)
        {
            if (entry.data is InvitationFriendInfo friend && isMeant(friend)) change(friend);
        }

        List.RefreshActiveCellViews();
    }
}
