using Lumo.App.Data;

namespace Lumo.App.Topic;

/// <summary>What there is before anything is typed: the recent texts in one row, and the trending topics.</summary>
public class TopicDataSource : ItemListDataSource<VerticalItemData>
{
    /// <summary>Room above the first row, where the title of the trending topics stands when nothing is recent.</summary>
    const int Top = 1240, TopWithTitle = 1295;

    const int TopicHeight = 165;

    /// <summary>Measures the row of the recent texts.</summary>
    public TopicLocalLayoutGroup template;

    public DataSymbol gridDataType;

    string History => gridDataType == DataSymbol.topic
        ? LocalDataTools.topicSaveLatestPath
        : LocalDataTools.searchSaveLatestPath;

    protected override async Task<List<VerticalItemData>?> RefreshDataAPICall()
    {
        var reply = (await HttpManager.Instance.GetHotTopic()).Read<List<DataFromServer>>();

        // A text of nothing but the sign between them leaves none to show.
        var recent = string.Join('&', LocalDataTools.Instance.ReadTopics(History).Select(item => item.topicMsg)).Trim('&');
        if (reply.data == null && recent == "") return null;

        List<VerticalItemData> items =
            [.. (reply.data ?? []).Select((topic, place) => topic.ToItem(VerticalItemData.Trending, place))];
        if (recent != "") items.Insert(0, new() { topicMsg = recent, gridDataType = gridDataType });

        var list = Get<ListScroller>()!;
        list.Padding = list.Padding with { Top = recent != "" ? Top : TopWithTitle };
        return items;
    }

    protected override UIScrollViewData PrepareScrollViewData(VerticalItemData data) =>
        new(data, data.topicType == VerticalItemData.Recent ? (int)template.GetHeight(data) : TopicHeight);
}
