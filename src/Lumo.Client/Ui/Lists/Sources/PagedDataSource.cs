using static Lumo.UIScrollViewLoadDataResultState;

namespace Lumo;

/// <summary>Paging by number and cursor, one load at a time.</summary>
/// <typeparam name="TPage">A page as it is fetched.</typeparam>
/// <typeparam name="TRecord">One record of it.</typeparam>
public abstract class PagedDataSource<TPage, TRecord> : UIScrollViewDataSourceBase
    where TPage : class
    where TRecord : class
{
    private protected const float EmptyHookSeconds = 0.2f;
    const int UsualCellSize = 100;

    protected bool canceled, loading;

    /// <summary>The number of the last page that came.</summary>
    protected int page = 1;

    /// <summary>The cursor, which subclasses keep; -1 when there is none.</summary>
    protected long lastId = -1;

    public override Task<UIScrollViewLoadDataResult> RefreshData() => Load(refresh: true);

    public override Task<UIScrollViewLoadDataResult> LoadMoreData() => Load(refresh: false);

    public override void CancelLoad() => canceled = true;

    /// <summary>The first page; none when the call failed.</summary>
    protected abstract Task<TPage?> RefreshDataAPICall();

    /// <summary>A further page; none when the call failed.</summary>
    protected abstract Task<TPage?> LoadMoreDataAPICall(int page, long lastId);

    /// <summary>Sees the first page before the list does: the place to set <see cref="lastId"/>.</summary>
    protected virtual void ProcessRefreshResultList(List<UIScrollViewData> entries)
    {
    }

    /// <summary>Sees a further page before the list does: the place to set <see cref="lastId"/>.</summary>
    protected virtual void ProcessLoadMoreResultList(List<UIScrollViewData> entries)
    {
    }

    /// <summary>None drops the record.</summary>
    protected virtual UIScrollViewData? PrepareScrollViewData(TRecord data) => new(data, UsualCellSize);

    private protected abstract List<TRecord>? RecordsOf(TPage fetched);

    private protected UIScrollViewLoadDataResult ToDataResult(TPage fetched, bool refresh)
    {
        try
        {
            if (RecordsOf(fetched) is not { } records) return new(Success);
            var entries = records.OfType<TRecord>().Select(PrepareScrollViewData).OfType<UIScrollViewData>().ToList();
            if (refresh) ProcessRefreshResultList(entries);
            else ProcessLoadMoreResultList(entries);
            return new(Success, entries);
        }
        catch (Exception e)
        {
            EngineLog.Exception(e, this);
            return new(Failed);
        }
    }

    async Task<UIScrollViewLoadDataResult> Load(bool refresh)
    {
        if (loading) return new(Canceled);
        (canceled, loading) = (false, true);
        TPage? fetched;
        try
        {
            fetched = await (refresh ? RefreshDataAPICall() : LoadMoreDataAPICall(page + 1, lastId > 0 ? lastId : -1));
        }
        finally
        {
            loading = false;
        }

        if (canceled || !Alive) return new(Canceled);
        if (fetched is null or "") return new(Failed);
        page = refresh ? 1 : page + 1;
        return ToDataResult(fetched, refresh);
    }
}
