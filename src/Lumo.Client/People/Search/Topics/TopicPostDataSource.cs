using Lumo.App.UI;

namespace Lumo.App.Topic;

/// <summary>The posts about a topic.</summary>
public class TopicPostDataSource : PostDataSource
{
    const int PageSize = 10;

    public enum SelectType { recommend, newest }

    public SelectType select;

    public string topicPostMsg { get; set; } = "";

    protected override Task<string?> RefreshDataAPICall() => Fetch(-1);

    protected override Task<string?> LoadMoreDataAPICall(int page, long lastId) => Fetch(Math.Max(lastId, 0));

    async Task<string?> Fetch(long lastId) => (await (select == SelectType.recommend
        ? HttpManager.Instance.GetRecommnedTopicPostList(topicPostMsg, PageSize, lastId)
        : HttpManager.Instance.GetNewestTopicPostList(topicPostMsg, PageSize, lastId))).data;
}
