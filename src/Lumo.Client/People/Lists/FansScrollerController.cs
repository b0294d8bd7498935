namespace Lumo;

public class FansScrollerController : CellListController<FansFeedData, FollowCell>
{
    public FollowCell fansCell;

    protected override FollowCell Template => fansCell;

    protected override void Fill(FollowCell cell, UIScrollViewData entry) =>
        cell.SetData((FansFeedData)entry.data!, Pictures, this, isRemind: false);
}
