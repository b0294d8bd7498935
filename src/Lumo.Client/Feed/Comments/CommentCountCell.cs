/*
 * Shows how many replies a comment has and opens them on a click. SetData binds the cell to the
 * row and the comment's shared record, whose changes then rewrite the number or take the row out
 * of the list.
 */
using Lumo.App.Data;

namespace Lumo.App;

/// <summary>Leads from a comment to all its replies. It goes when the last one is deleted.</summary>
public class CommentCountCell : ListCell
{
    public TextGraphic countText;
    public Button subCommentButton;

    UIScrollViewData _uIScrollViewData;
    UIScrollView _uIScrollView;
    CommentDataSource _commentDataSource;
    CommentDataSingleInstanced? _comment;

    public void SetData(UIScrollViewData entry, UIScrollView list, CommentDataSource comments)
    {
        // Drops the subscription to the previous comment, whose changes would otherwise alter or
        // remove the row now shown.
        Unbind();
        (_uIScrollViewData, _uIScrollView, _commentDataSource) = (entry, list, comments);
        _comment = ((CommentRow)entry.data!).comment;
        _comment.SubscribeChangeEvent(OnCommentChange);
        countText.Text = Locale.GetText(LocaleKey.CommentCountCell_SetData_countText_text, _comment.subCommentCount);
    }

    /// <summary>
    /// Registered once: the handler reads the fields when clicked, so it follows each later
    /// SetData.
    /// </summary>
    protected override void OnCreated() =>
        subCommentButton.Clicked.Add(() => _commentDataSource.OpenReplies(_uIScrollViewData));

    protected override void OnDestroyed() => Unbind();

    void Unbind() => _comment?.UnsubscribeChangeEvent(OnCommentChange);

    void OnCommentChange(CommentDataSingleInstanced comment)
    {
        countText.Text =
            Locale.GetText(LocaleKey.CommentCountCell_OnCommentChange_countText_text, comment.subCommentCount);
        // A row made for 4 replies stays at 3, 2 and 1, and goes at 0. The callback comes for any
        // change of the comment, so a new like count only writes the same number again.
        if (comment.subCommentCount > 0) return;
        _uIScrollView.RemoveScrollViewData(_uIScrollViewData);
        _uIScrollView.RefreshInPlaceLoadIfEmpty();
    }
}
