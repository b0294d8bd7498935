using Lumo.App.Data;

namespace Lumo;

/// <summary>Pages through the people whom the signed-in user has blocked.</summary>
public class BlackListDataSource : JsonListDataSource<BlackListUserData, BlackListCellData>
{
    /// <summary>Its height is that of every row.</summary>
    public RectNode baseCell;

    public long UserId { get; set; }

    protected override Task<string?> RefreshDataAPICall() => LoadMoreDataAPICall(1, -1);

    protected override async Task<string?> LoadMoreDataAPICall(int page, long lastId) =>
        (await HttpManager.Instance.GetBlackList(lastId)).data;

    protected override UIScrollViewData? PrepareScrollViewData(BlackListUserData data) =>
        UserDataManager.Instance.UpdateData(data.ToUpdate()) is { } user
            ? new(new BlackListCellData(user, data.blockId), (int)baseCell.Area.Height)
            : null;

    protected override void ProcessRefreshResultList(List<UIScrollViewData> entries) =>
        ProcessLoadMoreResultList(entries);

    protected override void ProcessLoadMoreResultList(List<UIScrollViewData> entries) =>
        lastId = entries is [.., { data: BlackListCellData last }] ? last.lastId : -1;
}
