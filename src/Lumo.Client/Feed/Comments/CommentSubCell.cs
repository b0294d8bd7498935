/*
 * Shows a reply in the post's comment list by binding the row to the shared comment cell logic,
 * with a mark for a like and a tap that opens the replies.
 */
using Lumo.App.Data;

namespace Lumo.App;

/// <summary>A reply below its comment. A tap opens the whole thread.</summary>
public class CommentSubCell : CommentCellBase
{
    public RichLabel contentText, userName;
    public RawImageControl HeadIcon;

    /// <summary>The user likes it.</summary>
    public SceneObject liked;

    CommentDataSource _commentDataSource;

    protected override CommentListSource Source => _commentDataSource;

    public void SetData(UIScrollViewData entry, WebTextureLoader pictures, CommentDataSource comments)
    {
        // Source and OnTap read this field, so it is set before the row is bound.
        _commentDataSource = comments;
        Bind(entry, pictures, HeadIcon, userName, contentText);
    }

    protected override void OnCommentDataChanged(CommentDataSingleInstanced comment) => liked.Active = comment.isStar == 1;

    protected override void OnTap() => _commentDataSource.OpenReplies(Entry);
}
