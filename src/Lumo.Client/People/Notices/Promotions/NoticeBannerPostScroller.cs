/*
 * Fills the list of banners, handing the BannerData of each entry to its cell together with the
 * picture loader.
 */
namespace Lumo.App;

public class NoticeBannerPostScroller : CellListController<BannerData, NoticeBannerCell>
{
    public NoticeBannerCell noticebannerCellPrefab;

    protected override NoticeBannerCell Template => noticebannerCellPrefab;

    protected override void Fill(NoticeBannerCell cell, UIScrollViewData entry) =>
        cell.SetData((BannerData)entry.data!, Pictures);
}
