using Lumo.App.Data;

namespace Lumo.App.Topic;

/// <summary>
/// The topics that fit what is typed, and the typed text itself when there is no such topic yet. A new one has no blanks.
/// </summary>
public class TopicNewDataSource : ItemListDataSource<VerticalItemData>
{
    const int RowHeight = 150;

    public string Typed { get; set; } = "";

    protected override async Task<List<VerticalItemData>?> RefreshDataAPICall()
    {
        var typed = Typed;
        if (typed == "") return [];
        var found = (await HttpManager.Instance.GetScopeLikeTopic(typed)).Read<List<DataFromServer>>().data;
        var canBeNew = !LocalDataTools.Instance.JudgeSpecialChar(typed, convertSpace: true);
        if (found == null && !canBeNew) return null;

        List<VerticalItemData> items = [.. (found ?? []).Select(topic => topic.ToItem(VerticalItemData.Found))];
        if (canBeNew && !items.Exists(item => item.topicMsg == typed))
            items.Insert(0, new() { topicType = VerticalItemData.Typed, topicMsg = typed });
        return items;
    }

    protected override UIScrollViewData PrepareScrollViewData(VerticalItemData data) => new(data, RowHeight);
}
