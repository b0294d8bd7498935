/*
 * Pages through records by cursor: the first page and later ones both go through Fetch, and the
 * base class parses the JSON. Each record becomes a row through RowOf, and the last row's cursor
 * is kept in lastId for the next Fetch.
 */
namespace Lumo;

/// <summary>A source whose pages each begin after the last row of the one before.</summary>
public abstract class CursorListDataSource<TRecord, TRow> : JsonListDataSource<TRecord, TRow>
    where TRecord : class
    where TRow : class
{
    public RectNode baseCell;

    /// <param name="lastId">-1 for the first page.</param>
    protected abstract Task<App.Data.ResultWithCodeAndData<string>> Fetch(long lastId);

    /// <summary>None leaves the record out.</summary>
    protected abstract TRow? RowOf(TRecord record);

    protected abstract long CursorOf(TRow row);

    protected virtual int HeightOf(TRow row) => (int)baseCell.Area.Height;

    protected sealed override async Task<string?> RefreshDataAPICall() => (await Fetch(-1)).data;

    protected sealed override async Task<string?> LoadMoreDataAPICall(int page, long lastId) =>
        (await Fetch(lastId)).data;

    protected sealed override UIScrollViewData? PrepareScrollViewData(TRecord data) =>
        RowOf(data) is { } row ? new(row, HeightOf(row)) : null;

    protected sealed override void ProcessRefreshResultList(List<UIScrollViewData> entries) => KeepCursor(entries);

    protected sealed override void ProcessLoadMoreResultList(List<UIScrollViewData> entries) => KeepCursor(entries);

    /// <summary>
    /// Runs after RowOf has dropped records, so only a row that was kept can set the cursor. Rows
    /// with cursors 90, 80 and 70 make the next page Fetch(70); a page without rows resets it to
    /// -1.
    /// </summary>
    void KeepCursor(List<UIScrollViewData> entries) =>
        lastId = entries is [.., { data: TRow last }] ? CursorOf(last) : -1;
}
