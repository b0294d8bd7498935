using Lumo.App.Data;

namespace Lumo.App.Panel;

/// <summary>Pages through the role suits that the user has begun to collect, two in a row.</summary>
public class RoleSuitDataSource : JsonListDataSource<RoleSuitData, RoleSuitData>
{
    /// <summary>Even, since a row holds suits of one page only.</summary>
    protected const int PageSize = 6;

    protected static HttpManager Http => HttpManager.Instance;

    protected virtual Task<ResultWithCodeAndData<string>> Fetch(long lastId) =>
        Http.GetRoleSuitList(PageSize, Math.Max(0, lastId));

    protected sealed override async Task<string?> RefreshDataAPICall() => (await Fetch(-1)).data;

    protected sealed override async Task<string?> LoadMoreDataAPICall(int page, long lastId) =>
        (await Fetch(lastId)).data;

    protected sealed override void ProcessRefreshResultList(List<UIScrollViewData> entries) => PairUp(entries);

    protected sealed override void ProcessLoadMoreResultList(List<UIScrollViewData> entries) => PairUp(entries);

    void PairUp(List<UIScrollViewData> entries)
    {
        var suits = entries.ConvertAll(entry => (RoleSuitData)entry.data!);
        if (suits is [.., var last]) lastId = last.id;
        var height = (int)Get<RoleSuitScrollerController>()!.roleSuitRowCell.Rect.Area.Height;
        entries.Clear();
        entries.AddRange(suits.Chunk(2).Select(row => new UIScrollViewData(row, height)));
    }
}
