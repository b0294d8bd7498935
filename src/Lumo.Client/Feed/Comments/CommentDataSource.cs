using Lumo.App.Data;
using Lumo.App.Panel;

namespace Lumo.App;

/// <summary>
/// The comments of a post, each with its newest replies. What is sent or deleted changes the counts of the shared
/// records, which every view follows.
/// </summary>
public class CommentDataSource : CommentListSource
{
    const int PageSize = 10;
    const int MostPreviews = 3;

    public RichLabel subSizeText;
    public RectNode subBaseCell, countCell;

    bool _lastWasFull;

    public CommentPanel.CommentInfo CommentInfo { get; set; }

    /// <summary>A comment was tapped.</summary>
    public CommentAction? ReplyAction { get; set; }

    /// <param name="answered">None for a comment on the post.</param>
    public void AddComment(CommentData result, CommentDataSingleInstanced? answered)
    {
        if (answered == null || RowFor(answered) >= 0) Insert(result, answered, first: 0);
    }

    public override async Task DeleteComment(CommentDataSingleInstanced comment)
    {
        var result = await AskAndDelete(comment, nameof(CommentDataSource));
        if (result is { Ok: true }) Lose(comment);
        else if (result != null) Dialogs.Toast(result.error, 2);
    }

    public override void RemoveComments(CommentDataSingleInstanced comment) => RemoveRows(comment);

    /// <summary>Opens all replies of the comment to which this row belongs.</summary>
    public void OpenReplies(UIScrollViewData row)
    {
        var rows = List.dataList;
        var comment = rows.FindLastIndex(List.GetScrollViewDataIndex(row), above => above.data is CommentFeedData);
        if (comment < 0) return;
        CommentSubPanel.CommentSubInfo replies = new() { streamId = ((CommentRow)rows[comment].data!).comment.id };
        UIPanelManager.Instance.PushPanel(ScreenName.CommentSubPanel, (replies, this, comment));
    }

    /// <summary>The comment of a notice may be gone, which the user has just been told. The others are not.</summary>
    protected override async Task<string?> RefreshDataAPICall()
    {
        var page = await Fetch("-1");
        if (page.code != LumoNetCode.Gone || CommentInfo.subSourceId < 0) return page.data;
        CommentInfo.subSourceId = -1;
        return (await Fetch("-1")).data;
    }

    /// <summary>When no answer comes after a page that was not full, nothing is missing.</summary>
    protected override async Task<string?> LoadMoreDataAPICall(int page, long lastId) =>
        (await Fetch($"{lastId}")).data ?? (_lastWasFull ? null : "[]");

    protected override UIScrollViewData RowOf(CommentDataSingleInstanced comment) => comment.type == 1
        ? new(new CommentFeedData(comment, ReplyAction), HeightOf(comment, sizeText, baseCell))
        : new(new CommentSubFeedData(comment), HeightOf(comment, subSizeText, subBaseCell));

    protected override void ProcessRefreshResultList(List<UIScrollViewData> entries)
    {
        KeepCursor(entries);
        CountShown(entries, all: false);
        InsertCountRows(entries);
    }

    protected override void ProcessLoadMoreResultList(List<UIScrollViewData> entries)
    {
        KeepCursor(entries);
        DropSentThatCameIn(entries);
        CountShown(List.dataList.Concat(entries), all: entries.Count == 0);
        InsertCountRows(entries);
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        if (List.dataList.Count > 0) CountShown(List.dataList, List.loadedAll);
    }

    void CountShown(IEnumerable<UIScrollViewData> rows, bool all) => CommentCounts.Shown(
        CommentInfo.streamId, rows.Select(row => row.data).OfType<CommentFeedData>().Select(row => row.comment), all);

    Task<ResultWithCodeAndData<string>> Fetch(string lastId) => HttpManager.Instance.GetCommentList(
        lastId, $"{CommentInfo.streamId}", "1", $"{PageSize}", CommentInfo.subSourceId);

    /// <summary>Pages are counted in comments, not in replies.</summary>
    void KeepCursor(List<UIScrollViewData> page)
    {
        _lastWasFull = page.Count(entry => entry.data is CommentFeedData) >= PageSize;
        if (page.Count == 0) lastId = -1;
        else if (page.FindLast(entry => entry.data is CommentFeedData)?.data is CommentFeedData last)
            lastId = last.comment.id;
    }

    /// <summary>Behind the previews of each comment that has more replies than those.</summary>
    void InsertCountRows(List<UIScrollViewData> page)
    {
        for (var i = page.Count - 1; i >= 0; i--)
        {
            if (page[i].data is not CommentFeedData { comment: { subCommentCount: > MostPreviews } comment }) continue;
            var end = i + 1;
            while (end < page.Count && end <= i + MostPreviews && page[end].data is CommentSubFeedData) end++;
            page.Insert(end, new(new CommentCountFeedData(comment), (int)MathF.Ceiling(countCell.Area.Height)));
        }
    }
}
