namespace Lumo;

public class FollowScrollerController : CellListController<FansFeedData, SearchUserCell>
{
    public SearchUserCell fansCell;

    protected override SearchUserCell Template => fansCell;

    protected override void Fill(SearchUserCell cell, UIScrollViewData entry) =>
        cell.SetData((FansFeedData)entry.data!, Pictures);
}
