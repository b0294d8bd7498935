using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.App.UI;
using Lumo.App.User;

namespace Lumo.App;

/// <summary>A person and their posts. Each refresh also brings the profile.</summary>
public class UserPostSource : PostDataSource
{
    const string PageSize = "10";

    static readonly string[] AccountGone = [LumoNetCode.AccountGone, LumoNetCode.AccountAsleep];

    /// <summary>There is no such account any more, which the user has been told.</summary>
    public event Action? Gone;

    public long UserId { get; set; } = -1;

    /// <summary>None until it is known who that is.</summary>
    public UserDataSingleInstanced? UserInfoData => UserDataManager.Instance.GetData(UserId);

    public UserBlockStatus BlockStatus => Blocks.StatusOf(UserId);

    UserCenterScrollerController Controller => field ? field : field = Get<UserCenterScrollerController>()!;

    /// <summary>Brings the placeholder back when the last post has gone.</summary>
    public void AddCellEmptyPost()
    {
        if (List.dataList.Count != 1) return;
        List.AddOrInsertScrollViewData(Placeholder());
        List.RefreshInPlace();
        List.loadMoreStatus.OrNull()?.OnReachedBottom();
    }

    public override void RemovePost(UIScrollViewData row)
    {
        base.RemovePost(row);
        AddCellEmptyPost();
    }

    /// <summary>Shows what is known already, until the first page comes.</summary>
    public void ShowHeader()
    {
        if (UserInfoData == null || List.dataList.Count > 0) return;
        List.AddOrInsertScrollViewData(Header());
        List.RefreshInPlace();
    }

    protected override async Task<string?> RefreshDataAPICall()
    {
        var posts = HttpManager.Instance.GetPostList("1", PageSize, "", $"{UserId}");
        var profile = await HttpManager.Instance.GetUserInfoById($"{UserId}");
        if (profile.data is { } known && !canceled && Alive) Take(known);
        var page = UserInfoData == null ? null : (await posts).data;
        if (profile.data == null && !canceled && Alive) MissProfile(profile, isSeen: page == null);
        return page;
    }

    /// <summary>Who does not see the first posts does not see further ones either.</summary>
    protected override async Task<string?> LoadMoreDataAPICall(int page, long lastId) => BlockStatus == default
        ? (await HttpManager.Instance.GetPostList($"{page}", PageSize, lastId > 0 ? $"{lastId}" : "", $"{UserId}")).data
        : "[]";

    protected override void ProcessRefreshResultList(List<UIScrollViewData> entries)
    {
        if (BlockStatus != default) entries.Clear();
        base.ProcessRefreshResultList(entries);
        if (entries.Count == 0) entries.Add(Placeholder());
        entries.Insert(0, Header());
    }

    /// <summary>What is known of the user already stays; their page tries again when it is next seen.</summary>
    /// <param name="isSeen">The page itself says that it could not load.</param>
    void MissProfile(ResultWithCodeAndData<UserInformation> result, bool isSeen)
    {
        var isGone = AccountGone.Contains(result.code);
        if (UserId == DataManager.Instance.userInfo?.id) OwnPage.Stale = true;
        else if (isGone || !isSeen) UIDialogManager.Instance.Toast(result.error);
        if (isGone) Gone?.Invoke();
    }

    static void Take(UserInformation profile)
    {
        var update = UserDataForUpdate.From(profile);
        (update.isFollowing, update.onlineStatus) = (profile.isFollowing, profile.onlineStatus);
        (update.friendshipLevel, update.friendApplyStatus) = (profile.friendshipLevel, profile.friendApplyStatus);
        (update.blockId, update.userBlockStatus) = (profile.blockId, profile.userBlockStatus);
        UserDataManager.Instance.UpdateData(update);
    }

    UIScrollViewData Header() => new(new PostTopFeedData(UserInfoData!), HeightOf(Controller.topPostCellViewPrefab));

    UIScrollViewData Placeholder() => BlockStatus == default
        ? new(new PostEmptyData(), HeightOf(Controller.userEmptyCellPrefab))
        : new(new PostBlockData(), HeightOf(Controller.userBlockedPrefab));

    static int HeightOf(ListCell template) => (int)MathF.Ceiling(template.Rect.Area.Height);
}
