using Orvin.Foundation.Common;

namespace Lumo;

/// <summary>A source whose pages come as JSON arrays.</summary>
/// <typeparam name="T">One element of the array.</typeparam>
/// <typeparam name="U">What the subclass puts into its entries.</typeparam>
public class JsonListDataSource<T, U> : PagedDataSource<string, T> where T : class
{
    protected override Task<string?> RefreshDataAPICall() => EmptyPage();

    protected override Task<string?> LoadMoreDataAPICall(int page, long lastId) => EmptyPage();

    /// <param name="refreshOrLoadMore">True for the first page.</param>
    protected UIScrollViewLoadDataResult RemoteJsonToDataResult(string json, bool refreshOrLoadMore) =>
        ToDataResult(json, refreshOrLoadMore);

    private protected override List<T>? RecordsOf(string fetched) => Utility.Json.ToObject<List<T>>(fetched);

    static async Task<string?> EmptyPage()
    {
        await Wait.Seconds(EmptyHookSeconds);
        return "[]";
    }
}
