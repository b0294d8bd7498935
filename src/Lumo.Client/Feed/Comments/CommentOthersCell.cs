using Lumo.App.Data;

namespace Lumo.App;

/// <summary>A comment or reply in the list of one comment's replies. A tap answers it.</summary>
public class CommentOthersCell : LikeableCommentCell
{
    /// <summary>Marks in older replies that are not meant to be read.</summary>
    const string HiddenSign = "‡";

    public PostLikeToggle likeToggle;
    public TextGraphic likeCountText;

    CommentSubDataSource _commentSubDataSource;

    protected override CommentListSource Source => _commentSubDataSource;

    protected override PostLikeToggle Heart => likeToggle;

    protected override TextGraphic Likes => likeCountText;

    public void SetData(UIScrollViewData entry, WebTextureLoader pictures, CommentSubDataSource replies)
    {
        _commentSubDataSource = replies;
        Bind(entry, pictures);
        contentText.Text = contentText.Text.Replace(HiddenSign, "");
    }
}
