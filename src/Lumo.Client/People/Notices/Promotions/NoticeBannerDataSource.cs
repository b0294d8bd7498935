/*
 * Loads the banners page by page. Fetch gets a page, and KeepCursor stores the id of its last
 * banner in lastId, from which the next page is asked for.
 */
using Lumo.App.Data;

namespace Lumo.App;

/// <summary>Nobody waits for banners: what cannot be loaded is no banner.</summary>
public class NoticeBannerDataSource : ItemListDataSource<BannerData>
{
    const int PageSize = 10;

    public RectNode bannerBaseCell;

    protected override Task<List<BannerData>?> RefreshDataAPICall() => Fetch(-1);

    protected override Task<List<BannerData>?> LoadMoreDataAPICall(int page, long lastId) => Fetch(lastId);

    protected override UIScrollViewData PrepareScrollViewData(BannerData data) => new(data, (int)bannerBaseCell.Area.Height);

    protected override void ProcessRefreshResultList(List<UIScrollViewData> entries) => KeepCursor(entries);

    protected override void ProcessLoadMoreResultList(List<UIScrollViewData> entries) => KeepCursor(entries);

    static async Task<List<BannerData>?> Fetch(long lastId)
    {
        var reply = (await HttpManager.Instance.GetBannerList(lastId, PageSize)).Read<PageResponseList<BannerData>>();
        // A failure gives null, while a good answer without data gives an empty list.
        return reply.Ok ? reply.data?.data ?? [] : null;
    }

    void KeepCursor(List<UIScrollViewData> page)
    {
        // After a page with the ids 9, 8 and 5, lastId is 5. An empty page leaves it as it was.
        if (page is [.., { data: BannerData last }]) lastId = last.id;
    }
}
