/*
 * Gives the inherited comment cell the heart, the like text and the list source of a post's
 * comment. SetData stores the source, through which a deletion goes, before it binds the row.
 */
namespace Lumo.App;

/// <summary>A comment on the post. A tap answers it.</summary>
public class CommentCell : LikeableCommentCell
{
    public PostLikeToggle likeToogle;
    public TextGraphic starCountText;

    CommentDataSource _commentDataSource;

    protected override CommentListSource Source => _commentDataSource;

    protected override PostLikeToggle Heart => likeToogle;

    protected override TextGraphic Likes => starCountText;

    public void SetData(UIScrollViewData entry, WebTextureLoader pictures, CommentDataSource comments)
    {
        _commentDataSource = comments;
        Bind(entry, pictures);
    }
}
