using Lumo.App.Data;
using Lumo.App.Panel;

namespace Lumo.App.Search;

public class SearchOverUserDataSource : UserListSource
{
    const int PageSize = 10;

    public SearchForAddFriendPanel searchOverPanel;

    protected override Task<ResultWithCodeAndData<string>> Fetch(long lastId) =>
        HttpManager.Instance.GetSearchUsers(searchOverPanel.searchTitle, PageSize, lastId);

    protected override long CursorOf(FansFeedData row) => row.user.id;
}
