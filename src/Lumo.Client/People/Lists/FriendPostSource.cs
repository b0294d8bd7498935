using Lumo.App.Data;

namespace Lumo;

/// <summary>The signed-in user's friends, whoever the list is opened for. Its pages are numbered from 0.</summary>
public class FriendPostSource : UserListSource
{
    /// <summary>Those whom the first page held.</summary>
    int _pageSize;

    UIScrollView List => Get<UIScrollView>()!;

    /// <summary>
    /// The page on which the next friend stands: who has left the list has let the others move up.
    /// </summary>
    protected override Task<ResultWithCodeAndData<string>> Fetch(long lastId)
    {
        if (lastId < 0) _pageSize = 0;
        return HttpManager.Instance.GetFriendList(lastId < 0 ? 0 : List.dataList.Count / Math.Max(_pageSize, 1));
    }

    protected override FansFeedData? RowOf(FansUserData record)
    {
        if (page == 1) _pageSize++;
        else if (List.dataList.Exists(entry => entry.data is FansFeedData row && row.user.id == record.id)) return null;
        return base.RowOf(record);
    }

    /// <summary>Any number says that a page came before.</summary>
    protected override long CursorOf(FansFeedData row) => 1;
}
