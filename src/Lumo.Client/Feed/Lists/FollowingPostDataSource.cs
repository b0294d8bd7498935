/*
 * Fetches both the first and further pages with one request: null begins the list, and the last
 * received post's id continues it, so the page number goes unused.
 */
using Lumo.App.UI;

namespace Lumo;

/// <summary>The posts of people whom the user follows.</summary>
public class FollowingPostDataSource : PostDataSource
{
    protected override async Task<string?> RefreshDataAPICall() =>
        (await HttpManager.Instance.GetFeedFollowingCount(null)).data;

    protected override async Task<string?> LoadMoreDataAPICall(int page, long lastId) =>
        (await HttpManager.Instance.GetFeedFollowingCount($"{lastId}")).data;
}
