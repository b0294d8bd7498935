/*
 * Fills the cells of the friend request list, and takes out the rows of people who have been
 * blocked while it is shown.
 */
using Lumo.App.Notice;

namespace Lumo.App;

public class NoticeFriendRequestScrollerController : CellListController<FriendRequestFeedData, NoticeFriendRequestCell>
{
    public NoticeFriendRequestCell noticeFriendRequestCellPrefab;

    protected override NoticeFriendRequestCell Template => noticeFriendRequestCellPrefab;

    protected override void Fill(NoticeFriendRequestCell cell, UIScrollViewData entry) =>
        cell.SetData(entry, Pictures, List);

    /// <summary>Who gets blocked has nothing to ask any more.</summary>
    protected override void OnLate()
    {
        base.OnLate();
        // RemoveAll returns how many rows went, so the list is refreshed only if at least one did.
        if (List.dataList.RemoveAll(
            static entry => entry.data is FriendRequestFeedData { userDataSingleInstanced.userBlockStatus: > 0 }) > 0)
            List.RefreshInPlaceLoadIfEmpty();
    }
}
