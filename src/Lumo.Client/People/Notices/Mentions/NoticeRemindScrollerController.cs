/*
 * Fills the cells of the mentions list and marks each post that was created after watchAtTime.
 */
using Lumo.App.Notice;
using Lumo.App.UI;

namespace Lumo.App;

/// <summary>Marks the posts that have come since the user looked.</summary>
public class NoticeRemindScrollerController : PostScrollViewController
{
    public override void SetDataForCell(ListCell cell, UIScrollViewData data)
    {
        if (cell is not PostCellView view || data.data is not PostFeedData { post: var post }) return;
        view.SetData(data, List, Pictures, PostType.NoticeRemind, canEnterUserCenter: true, "");
        // The times are compared as text. While watchAtTime is null, no post is marked.
        view.isNewItem.Active = NoticeManager.IsNew(post.createTime, NoticeManager.Instance.watchAtTime);
    }
}
