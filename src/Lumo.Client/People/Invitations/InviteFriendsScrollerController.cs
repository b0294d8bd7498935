using Com.Orvin.Protobuf.World;

namespace Lumo;

public class InviteFriendsScrollerController : CellListController<InvitationFriendInfo, FriendsCell>
{
    public FriendsCell friendsCell;
    public InvitationType invitationType;

    protected override FriendsCell Template => friendsCell;

    static LumoNetworkManager Network => LumoNetworkManager.Instance;

    public void OnFriendOnlineStatusChange(FriendOnlineStatusChangedPushReq change)
    {
        foreach (var entry in List.dataList)
        {
            if (entry.data is InvitationFriendInfo friend && friend.UserId == change.UserId)
                friend.OnlineStatus = change.OnlineStatus;
        }

        List.RefreshActiveCellViews();
    }

    protected override void Fill(FriendsCell cell, UIScrollViewData entry) =>
        cell.SetData((InvitationFriendInfo)entry.data!, invitationType, Pictures);

    protected override void OnCreated()
    {
        Network.LoggedIn += Reload;
        Network.RegisterNoticeObserver(
            LumoNotification.FRIENDONLINESTATUSCHANGE, nameof(OnFriendOnlineStatusChange), this,
            typeof(FriendOnlineStatusChangedPushReq));
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        Network.OrNull()?.LoggedIn -= Reload;
        Network.OrNull()?.RemoveNoticeObserver(LumoNotification.FRIENDONLINESTATUSCHANGE, this);
    }

    void Reload() => List.ReloadWhenFree();
}
