using Lumo.App.Notice;

namespace Lumo.App;

public class NoticeFriendRequestScrollerController : CellListController<FriendRequestFeedData, NoticeFriendRequestCell>
{
    public NoticeFriendRequestCell noticeFriendRequestCellPrefab;

    protected override NoticeFriendRequestCell Template => noticeFriendRequestCellPrefab;

    protected override void Fill(NoticeFriendRequestCell cell, UIScrollViewData entry) =>
        cell.SetData(entry, Pictures, List);
}
