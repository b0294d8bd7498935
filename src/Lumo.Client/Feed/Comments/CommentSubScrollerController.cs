/*
 * Fills a thread's list with two kinds of cell: the comment and its replies share one, and any
 * other row, such as the gap between them, gets the gray box, which needs no data.
 */
namespace Lumo.App;

/// <summary>Fills the list of one comment's replies.</summary>
public class CommentSubScrollerController : ListController
{
    public CommentOthersCell commentCell;
    public GrayBoxCell grayBoxCell;

    CommentSubDataSource Replies => field ? field : field = Get<CommentSubDataSource>()!;

    public override ListCell? GetCellForData(object? data) => data is CommentOtherFeedData ? commentCell : grayBoxCell;

    public override void SetDataForCell(ListCell cell, UIScrollViewData data)
    {
        if (cell is CommentOthersCell comment) comment.SetData(data, Pictures, Replies);
    }
}
