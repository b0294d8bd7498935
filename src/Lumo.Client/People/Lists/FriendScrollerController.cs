namespace Lumo;

public class FriendScrollerController : CellListController<FansFeedData, FriendCell>
{
    public FriendCell friendCell;

    protected override FriendCell Template => friendCell;

    protected override void Fill(FriendCell cell, UIScrollViewData entry)
    {
        cell.SetData((FansFeedData)entry.data!, Pictures);
        cell.SetData(List, entry);
    }
}
