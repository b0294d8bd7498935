/*
 * Serves pages that are already lists of records, so RecordsOf has nothing to parse; subclasses
 * override the two calls that fetch them.
 */
namespace Lumo;

/// <summary>A source whose pages come as records.</summary>
public class ItemListDataSource<T> : PagedDataSource<List<T>, T> where T : class
{
    protected override Task<List<T>?> RefreshDataAPICall() => FailedPage();

    protected override Task<List<T>?> LoadMoreDataAPICall(int page, long lastId) => FailedPage();

    /// <param name="refreshOrLoadMore">True for the first page.</param>
    protected UIScrollViewLoadDataResult RemoteItemsToDataResult(List<T> items, bool refreshOrLoadMore) =>
        ToDataResult(items, refreshOrLoadMore);

    private protected override List<T> RecordsOf(List<T> fetched) => fetched;

    /// <summary>
    /// The null makes Load answer Failed, so a call that is not overridden ends as a failed load,
    /// not an empty list.
    /// </summary>
    static async Task<List<T>?> FailedPage()
    {
        await Wait.Seconds(EmptyHookSeconds);
        return null;
    }
}
