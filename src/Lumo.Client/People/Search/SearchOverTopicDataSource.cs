using Lumo.App.Data;
using Lumo.App.Topic;

namespace Lumo.App.Search;

public class SearchOverTopicDataSource : CursorListDataSource<DataFromServer, VerticalItemData>
{
    const int PageSize = 20;

    public SearchOverPanel searchOverPanel;

    protected override Task<ResultWithCodeAndData<string>> Fetch(long lastId) =>
        HttpManager.Instance.GetSearchTopics(searchOverPanel.searchTitle, PageSize, lastId);

    protected override VerticalItemData RowOf(DataFromServer record) => record.ToItem(VerticalItemData.Found);

    protected override long CursorOf(VerticalItemData row) => row.uniqueId;
}
