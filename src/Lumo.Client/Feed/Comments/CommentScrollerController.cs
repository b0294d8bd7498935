/*
 * Picks and fills the cells for a post's comment list: GetCellForData maps the type of a row's
 * data to one of three cells, and SetDataForCell then hands that cell the row and the list's data
 * source.
 */
namespace Lumo.App;

/// <summary>Fills the list of a post's comments.</summary>
public class CommentScrollerController : ListController
{
    public CommentCell commentCell;
    public CommentSubCell commentSubCell;
    public CommentCountCell commentCountCell;

    CommentDataSource Comments => field ? field : field = Get<CommentDataSource>()!;

    /// <summary>
    /// A new kind of row needs a case here and one in SetDataForCell; without the first it gets no
    /// cell, without the second an unfilled one.
    /// </summary>
    public override ListCell? GetCellForData(object? data) => data switch
    {
        CommentFeedData => commentCell,
        CommentSubFeedData => commentSubCell,
        CommentCountFeedData => commentCountCell,
        _ => null
    };

    public override void SetDataForCell(ListCell cell, UIScrollViewData data)
    {
        switch (cell)
        {
            case CommentCell comment:
                comment.SetData(data, Pictures, Comments);
                break;
            case CommentSubCell reply:
                reply.SetData(data, Pictures, Comments);
                break;
            case CommentCountCell count:
                count.SetData(data, List, Comments);
                break;
        }
    }
}
