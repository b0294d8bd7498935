/*
 * Asks for pages by number, together with the id of the last post received.
 */
using Lumo.App.UI;

namespace Lumo;

/// <summary>Everybody's posts, the newest first.</summary>
public class NewestPostSource : PostDataSource
{
    const string PageSize = "10";

    protected override async Task<string?> RefreshDataAPICall() =>
        (await HttpManager.Instance.GetNewestList("1", PageSize, "")).data;

    /// <summary>
    /// The base class leaves lastId at -1 when a page does not end in a post; page 3 is then asked
    /// for with an empty id.
    /// </summary>
    protected override async Task<string?> LoadMoreDataAPICall(int page, long lastId) =>
        (await HttpManager.Instance.GetNewestList($"{page}", PageSize, lastId > 0 ? $"{lastId}" : "")).data;
}
