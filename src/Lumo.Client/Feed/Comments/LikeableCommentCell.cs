/*
 * Adds a heart, a like count and an author button to a comment cell; subclasses supply the heart,
 * the count and the list. OnCommentDataChanged draws the state from the shared comment.
 */
using Lumo.App.Data;
using Lumo.App.UI;

namespace Lumo.App;

/// <summary>A comment with a heart, and with a way to its author.</summary>
public abstract class LikeableCommentCell : CommentCellBase
{
    public RichLabel contentText, nameText;
    public RawImageControl headIcon;
    public Button useravatarButton;

    protected abstract PostLikeToggle Heart { get; }

    protected abstract TextGraphic Likes { get; }

    protected void Bind(UIScrollViewData entry, WebTextureLoader pictures) =>
        Bind(entry, pictures, headIcon, nameText, contentText);

    protected override void OnCommentDataChanged(CommentDataSingleInstanced comment)
    {
        Heart.SetLikeState(comment.isStar == 1);
        // A negative count is shown as zero: -1 becomes 0.
        Likes.Text = PostText.Count(Math.Max(comment.starCount, 0));
    }

    protected override void OnCreated()
    {
        useravatarButton.Clicked.Add(OpenAuthor);
        // The handlers read Comment when they run, so they act on the comment the cell shows then.
        Heart.AskFirst(CommentLikes.Pause, liked => Like(Comment!, liked), () => Comment!.isStar == 1);
    }

    async Task Like(CommentDataSingleInstanced comment, bool liked)
    {
        // False is taken to mean that the comment no longer exists, so it leaves the list with its
        // replies.
        if (!await CommentLikes.Set(comment, liked)) Source.Lose(comment);
    }
}
