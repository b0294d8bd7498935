using Lumo.App.Data;

namespace Lumo;

/// <summary>The signed-in user's friends, whoever the list is opened for. Its pages are numbered from 0.</summary>
public class FriendPostSource : UserListSource
{
    /// <summary>Those whom the first page held.</summary>
    int _pageSize;

    /// <summary>How many more friends the pages have gone through than the list has got from them.</summary>
    int _passed;

    UIScrollView List => Get<UIScrollView>()!;

    /// <summary>
    /// The page on which the next friend stands: who has left the list has let the others move up, and who has come has
    /// moved them down.
    /// </summary>
    protected override Task<ResultWithCodeAndData<string>> Fetch(long lastId)
    {
        if (lastId < 0) (_pageSize, _passed) = (0, 0);
        var listed = lastId < 0 ? 0 : List.dataList.Count;
        var next = (listed + _passed) / Math.Max(_pageSize, 1);
        _passed = next * _pageSize - listed;
        return HttpManager.Instance.GetFriendList(next);
    }

    protected override FansFeedData? RowOf(FansUserData record)
    {
        if (page == 1) _pageSize++;
        else if (List.dataList.Exists(entry => entry.data is FansFeedData row && row.user.id == record.id))
        {
            _passed++;
            return null;
        }

        return base.RowOf(record);
    }

    /// <summary>Any number says that a page came before.</summary>
    protected override long CursorOf(FansFeedData row) => 1;
}
