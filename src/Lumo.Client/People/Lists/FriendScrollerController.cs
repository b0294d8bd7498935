using Lumo.App.Data;

namespace Lumo;

public class FriendScrollerController : CellListController<FansFeedData, FriendCell>
{
    public FriendCell friendCell;

    protected override FriendCell Template => friendCell;

    protected override void Fill(FriendCell cell, UIScrollViewData entry) =>
        cell.SetData((FansFeedData)entry.data!, Pictures);

    /// <summary>Who is no friend any more leaves the list, wherever that has happened.</summary>
    protected override void OnLate()
    {
        base.OnLate();
        if (DataManager.Instance.userInfo == null) return;
        if (List.dataList.RemoveAll(static entry => entry.data is FansFeedData { user.friendshipLevel: < 1 }) > 0)
            List.RefreshInPlaceLoadIfEmpty();
    }
}
