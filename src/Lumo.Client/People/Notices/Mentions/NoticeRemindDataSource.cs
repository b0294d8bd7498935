using Lumo.App.Data;
using Lumo.App.Notice;
using Lumo.App.UI;

namespace Lumo.App;

/// <summary>Asks for the mentions, then for their posts.</summary>
public class NoticeRemindDataSource : PostDataSource
{
    const int Mention = 4;

    protected override Task<string?> RefreshDataAPICall() => Fetch(-1);

    protected override Task<string?> LoadMoreDataAPICall(int page, long lastId) => Fetch(lastId);

    /// <summary>The cursor is that of the mentions.</summary>
    protected override void ProcessRefreshResultList(List<UIScrollViewData> entries)
    {
    }

    /// <inheritdoc cref="ProcessRefreshResultList"/>
    protected override void ProcessLoadMoreResultList(List<UIScrollViewData> entries)
    {
    }

    async Task<string?> Fetch(long cursor)
    {
        // A page whose posts have all been deleted is not the end.
        while (true)
        {
            var mentions = (await HttpManager.Instance.GetNoticeMessage(cursor, Mention)).Read<List<NoticeData>>();
            if (mentions.data is not { } found) return null;
            if (found.Count == 0) return "[]";
            cursor = found[^1].id;
            var posts = await HttpManager.Instance.GetPostList(string.Join(',', found.Select(notice => notice.sourceId)));
            if (posts.data == null) return null;
            lastId = cursor;
            if (posts.data != "[]") return posts.data;
        }
    }
}
