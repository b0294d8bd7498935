using Lumo.App.Data;
using Lumo.App.Panel;

namespace Lumo.App;

/// <summary>What the list of a post's comments and the list of a comment's replies have in common.</summary>
public abstract class CommentListSource : JsonListDataSource<CommentData, CommentRow>
{
    /// <summary>As wide as the text of a cell.</summary>
    public RichLabel sizeText;

    /// <summary>A cell without its text.</summary>
    public RectNode baseCell;

    /// <summary>What the user has sent during this visit, until a page brings it again.</summary>
    readonly Dictionary<long, UIScrollViewData> _userAddedComments = [];

    protected static UIDialogManager Dialogs => UIDialogManager.Instance;

    protected UIScrollView List => field ? field : field = Get<UIScrollView>()!;

    /// <summary>The shared record of a comment, made or refreshed; none without a valid id and author.</summary>
    internal static CommentDataSingleInstanced? ToShared(CommentData data) => data.user is not { id: >= 0 } author
        ? null
        : CommentDataManager.Instance.UpdateData(new()
        {
            id = data.id,
            type = data.type,
            streamId = data.streamId,
            parentCommentId = data.parentCommentId,
            subCommentCount = data.subCommentCount,
            userId = data.userId,
            avatar = data.avatar,
            name = data.name,
            gender = data.gender,
            content = data.content,
            starCount = data.starCount,
            createTime = data.createTime,
            updateTime = data.updateTime,
            isStar = data.isStar,
        }, author);

    /// <summary>Whoever got blocked meanwhile, on another page, takes their comments along.</summary>
    protected override void OnEnabled()
    {
        var blocked = List.dataList.Select(row => (row.data as CommentRow)?.comment).OfType<CommentDataSingleInstanced>()
            .Where(comment => comment.user.userBlockStatus > 0).Distinct().ToList();
        blocked.ForEach(RemoveRows);
    }

    /// <summary>After a question.</summary>
    public abstract Task DeleteComment(CommentDataSingleInstanced comment);

    /// <summary>Takes the rows of a comment and of its replies away, also those behind this page.</summary>
    public abstract void RemoveComments(CommentDataSingleInstanced comment);

    /// <summary>There is no such comment any more, nor are there its replies.</summary>
    public void Lose(CommentDataSingleInstanced comment)
    {
        CommentCounts.Removed(comment);
        RemoveComments(comment);
    }

    protected abstract UIScrollViewData RowOf(CommentDataSingleInstanced comment);

    protected sealed override UIScrollViewData? PrepareScrollViewData(CommentData data) =>
        ToShared(data) is { } comment ? RowOf(comment) : null;

    protected static int HeightOf(CommentDataSingleInstanced comment, RichLabel text, RectNode rest) =>
        (int)MathF.Ceiling(rest.Area.Height + text.Measure(comment.content ?? "", text.Rect.Area.Width).Y);

    /// <summary>
    /// Shows a comment that the user has just sent, without asking the server again. One whose first answer was lost may
    /// have come with a page.
    /// </summary>
    /// <param name="answered">Its row goes below this one, wherever that stands by now.</param>
    /// <param name="first">The row for comments that answer none of the shown ones.</param>
    protected void Insert(CommentData sent, CommentDataSingleInstanced? answered, int first)
    {
        if (DataManager.Instance.userInfo is { } me) sent.user ??= UserDataForUpdate.From(me);
        if (ToShared(sent) is not { } comment || RowFor(comment) >= 0) return;
        if (List.Covered)
        {
            // Nobody would see it behind the panel that says that there is no connection.
            List.ReloadWhenFree();
            return;
        }

        var row = _userAddedComments[comment.id] = RowOf(comment);
        List.AddOrInsertScrollViewData(row, answered != null && RowFor(answered) is >= 0 and var above ? above + 1 : first);
        List.RefreshInPlaceLoadIfEmpty();
    }

    /// <summary>-1 when the list does not show it.</summary>
    protected int RowFor(CommentDataSingleInstanced comment) =>
        List.dataList.FindIndex(row => row.data is CommentRow shown and not CommentCountFeedData && shown.comment == comment);

    /// <summary>Takes the rows of sent comments away when a page brings them at their own place.</summary>
    protected void DropSentThatCameIn(List<UIScrollViewData> page)
    {
        var dropped = 0;
        foreach (var entry in page)
        {
            if (entry.data is not CommentRow { comment.id: var id }) continue;
            if (!_userAddedComments.Remove(id, out var row)) continue;
            List.RemoveScrollViewData(row);
            dropped++;
        }

        if (dropped > 0) List.RefreshInPlace();
    }

    /// <param name="texts">The root of the texts' keys.</param>
    /// <returns>None when the user has thought better of it.</returns>
    protected async Task<ResultWithCodeAndData<bool>?> AskAndDelete(CommentDataSingleInstanced comment, string texts)
    {
        if (!await Dialogs.Ask($"{texts}/DeleteComment/ShowDialog2Buttons")) return null;
        var result = await HttpManager.Instance.DeleteComment($"{comment.id}");
        if (result.Ok) Dialogs.Toast(Locale.GetText($"{texts}/DeleteCommentCoroutine/Toast"), 2);
        return result;
    }

    protected void RemoveRows(CommentDataSingleInstanced comment)
    {
        if (!Alive) return;
        List.dataList.RemoveAll(entry => entry.data is CommentRow { comment: var other }
            && (other.id == comment.id || other.parentCommentId == comment.id));
        List.RefreshInPlaceLoadIfEmpty();
    }
}
