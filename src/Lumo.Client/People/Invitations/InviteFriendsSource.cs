using Com.Orvin.Protobuf.World;

namespace Lumo;

/// <summary>The user's friends, with their presence. The server keeps that up to date while the list is open.</summary>
public class InviteFriendsSource : ItemListDataSource<InvitationFriendInfo>
{
    public InvitationType invitationType;
    public RectNode baseCell;

    static LumoNetworkManager Network => LumoNetworkManager.Instance;

    /// <summary>How many people the place holds.</summary>
    public event Action<int>? OnFriendsChange;

    protected override async Task<List<InvitationFriendInfo>?> RefreshDataAPICall()
    {
        var reply = await Ask(1);
        if (reply != null && Alive) OnFriendsChange?.Invoke(reply.MaxMember);
        return reply?.Infos.ToList();
    }

    protected override async Task<List<InvitationFriendInfo>?> LoadMoreDataAPICall(int page, long lastId) =>
        (await Ask(page))?.Infos.ToList();

    protected override UIScrollViewData PrepareScrollViewData(InvitationFriendInfo data) =>
        new(data, (int)baseCell.Area.Height);

    protected override void OnDestroyed() => Network.OrNull()?.CloseInvitationFriendList().Forget();

    async Task<InvitationFriendListResp?> Ask(int page)
    {
        var reply = await (invitationType == InvitationType.World
            ? Network.InvitationFriendList(page)
            : Network.FreedomShootInvitationFriendList(page));
        return reply?.Resp.Code == LumoNetCode.OK ? reply : null;
    }
}
