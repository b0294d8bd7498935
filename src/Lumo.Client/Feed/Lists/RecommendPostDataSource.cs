namespace Lumo.App.UI;

/// <summary>
/// The posts that the server picks for the user. Each request gives the next ones; when the server begins a new round,
/// it first hears which posts the user has seen.
/// </summary>
public class RecommendPostDataSource : PostDataSource
{
    const string VersionKey = "version";

    /// <summary>The last page that came.</summary>
    List<UIScrollViewData> _tempPostFeedList = [];

    public async Task CheckStreamVersionAndUploadHistory()
    {
        var server = await HttpManager.Instance.GetStreamVersion();
        if (!server.Ok)
        {
            EngineLog.Warn($"从服务器获取版本号失败, 错误信息: {server.error}");
            return;
        }

        if (server.data == Prefs.Text(VersionKey, "")) return;
        Prefs.Set(VersionKey, server.data ?? "");
        var history = TempDataManager.Instance;
        foreach (var entry in _tempPostFeedList)
        {
            if (entry.data is PostFeedData { post.id: > 0 and var id }) history.AddTempStreamId(id);
        }

        if (history.GetTempStreamIdList() is not { Length: > 0 } seen) return;
        if (await HttpManager.Instance.UploadHistoryStreamIdList(seen) is { Ok: true, data: true })
            history.DeleteTempStreamIdList();
    }

    /// <summary>Nothing tells that a round has ended, and the next one begins. Only further pages end with it.</summary>
    protected override async Task<string?> RefreshDataAPICall() => await Next() is var page && page != "[]" ? page : await Next();

    protected override Task<string?> LoadMoreDataAPICall(int page, long lastId) => Next();

    protected override void ProcessRefreshResultList(List<UIScrollViewData> entries) => _tempPostFeedList = entries;

    protected override void ProcessLoadMoreResultList(List<UIScrollViewData> entries) => _tempPostFeedList = entries;

    async Task<string?> Next()
    {
        await CheckStreamVersionAndUploadHistory();
        return (await HttpManager.Instance.GetRecommendList()).data;
    }
}
