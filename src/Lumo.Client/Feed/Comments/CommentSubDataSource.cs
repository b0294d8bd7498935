using Lumo.App.Data;
using Lumo.App.Panel;

namespace Lumo.App;

/// <summary>One comment with all its replies. What changes here also changes the list of comments behind it.</summary>
public class CommentSubDataSource : CommentListSource
{
    const string ShownByServer = "400";
    const int GapHeight = 30;

    /// <summary>Below the comment and the gap.</summary>
    const int FirstReply = 2;

    /// <summary>The list of comments from which the replies were opened, if any.</summary>
    public CommentDataSource? commentDataSource;

    public CommentDataSingleInstanced ParentComment { get; set; }

    /// <summary>A reply to bring on the first page.</summary>
    public long CommentId { get; set; } = -1;

    public CommentAction CommentSubCommentAction { get; set; }

    public CommentAction CommentOtherCommentAction { get; set; }

    /// <param name="answered">The answered reply; none for an answer to the comment itself.</param>
    public void AddCell(CommentData result, CommentDataSingleInstanced? answered)
    {
        Insert(result, answered, FirstReply);
        commentDataSource.OrNull()?.AddComment(result, ParentComment);
    }

    public override async Task DeleteComment(CommentDataSingleInstanced comment)
    {
        var result = await AskAndDelete(
            comment, comment == ParentComment ? nameof(CommentDataSource) : nameof(CommentSubDataSource));
        if (result is { Ok: true }) Lose(comment);
        else if (result != null)
        {
            Dialogs.Toast(result.code == ShownByServer
                ? result.error
                : Locale.GetText(LocaleKey.CommentSubDataSource_DeleteCommentCoroutine_Toast1), 2);
        }
    }

    /// <summary>Without its comment the thread closes.</summary>
    public override void RemoveComments(CommentDataSingleInstanced comment)
    {
        commentDataSource.OrNull()?.RemoveComments(comment);
        if (comment != ParentComment) RemoveRows(comment);
        else if (Alive) InParents<BasePanel>(inactive: true)!.Close();
    }

    // The list can be pulled before the comment itself is there; it is loaded once it is.
    protected override async Task<string?> RefreshDataAPICall()
    {
        if (ParentComment == null) return null;
        var page = await Fetch(-1);
        if (page.code != LumoNetCode.Gone || CommentId < 0) return page.data;
        CommentId = -1;
        return (await Fetch(-1)).data;
    }

    protected override async Task<string?> LoadMoreDataAPICall(int page, long lastId) => (await Fetch(lastId)).data;

    protected override UIScrollViewData RowOf(CommentDataSingleInstanced comment) =>
        RowOf(comment, CommentOtherCommentAction);

    protected override void ProcessRefreshResultList(List<UIScrollViewData> entries)
    {
        entries.InsertRange(0, [RowOf(ParentComment, CommentSubCommentAction), new(new GrayBox(), GapHeight)]);
        KeepCursor(entries);
    }

    protected override void ProcessLoadMoreResultList(List<UIScrollViewData> entries)
    {
        DropSentThatCameIn(entries);
        KeepCursor(entries);
    }

    Task<ResultWithCodeAndData<string>> Fetch(long lastId) =>
        HttpManager.Instance.GetSubCommentList($"{ParentComment.id}", "", "", "", CommentId, lastId);

    void KeepCursor(List<UIScrollViewData> page)
    {
        if (page is [.., { data: CommentOtherFeedData last }]) lastId = last.comment.id;
    }

    UIScrollViewData RowOf(CommentDataSingleInstanced comment, CommentAction tapped) =>
        new(new CommentOtherFeedData(comment, tapped), HeightOf(comment, sizeText, baseCell));

    /// <summary>Divides the comment from its replies.</summary>
    public class GrayBox;
}
