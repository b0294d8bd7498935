using static Lumo.UIScrollViewLoadDataResultState;

namespace Lumo;

public partial class UIScrollView
{
    /// <summary>A page waits until the list is this slow: binding all cells anew would show in a fling.</summary>
    const float AppendSpeed = 30;

    /// <summary>The share of the list from which on scrolling asks for the next page.</summary>
    float _loadMorePos = 1;

    /// <summary>The list moved during a refresh. Nothing else would fetch a short list's second page.</summary>
    bool _missedScroll;

    bool _reloadWanted, _hasPage, _hasFailed;

    internal event Action? Refreshing;

    /// <summary>With the answer to each refresh, before the header has told of it.</summary>
    internal event Action<UIScrollViewLoadDataResultState>? Refreshed;

    /// <summary>A refresh or a further page is under way. Requests made meanwhile are dropped.</summary>
    public bool loading { get; private set; }

    public bool loadedAll { get; private set; }

    /// <summary>The first page has come, though it may have been empty.</summary>
    public bool HasLoaded => _hasPage;

    public bool GetLoadingStatus() => loading;

    public void LoadLatestData() => WaitLoadLatestData().Forget();

    /// <summary>
    /// For a changed tab, filter or search, and for lists that have become empty: loads anew, at the latest when the
    /// load under way has ended. Its answer does not count any more.
    /// </summary>
    public void ReloadWhenFree()
    {
        _reloadWanted = true;
        if (!loading) LoadLatestData();
        else _source.CancelLoad();
    }

    /// <summary>Loads the first page anew; ends when the header has closed.</summary>
    public async Task WaitLoadLatestData()
    {
        if (!MayLoad("Cannot refresh ScrollView when not active")) return;
        (_centerIndex, loading, loadedAll, _reloadWanted) = (null, true, false, false);
        UIScrollViewLoadDataResultState state;
        try
        {
            state = await Refresh();
        }
        finally
        {
            loading = false;
        }

        if (!Alive || state == Canceled) return;
        _missedScroll &= state == Success;
        if (state == Failed)
        {
            Notify(onErrorRefresh, nameof(onErrorRefresh));
            return;
        }

        _centerIndex = null;
        ReportCenterCell();
    }

    public void LoadMoreData()
    {
        if (MayLoad("Cannot load more data to ScrollView when not active") && !loadedAll) LoadMore().Forget();
    }

    public void RefreshDataSource() => WaitRefreshDataSource().Forget();

    /// <summary>
    /// Replaces the entries by the first page, in place, without header and callbacks. When no entries come, the old
    /// ones are kept but no longer shown.
    /// </summary>
    public async Task WaitRefreshDataSource()
    {
        // A list that was never active has not looked for its source yet.
        if (!_source) _source = Get<UIScrollViewDataSourceBase>()!;
        var result = await Ask(_source.RefreshData, nameof(_source.RefreshData));
        if (!Alive) return;
        if (result.dataList is not { Count: > 0 } entries)
        {
            scroller.Reload(refreshVisible: true, onlyRecycle: true);
            return;
        }

        Replace(entries);
        scroller.DropRecycled();
        scroller.Reload(keepPosition: true);
    }

    bool MayLoad(string whenInactive)
    {
        if (Object.ActiveInScene) return Ready && !loading;
        EngineLog.Info(whenInactive, this);
        return false;
    }

    async Task<UIScrollViewLoadDataResultState> Refresh()
    {
        Refreshing?.Invoke();
        Notify(onBeforeRefresh, nameof(onBeforeRefresh));
        if (!Alive) return Canceled;
        var isFirst = dataList.Count == 0;
        if (waiting) waiting.Active = !_hasPage || isFirst;
        if (!waiting || !waiting.Active) OpenHeader();
        ReserveFooterRoom(times: 1);
        ShowFooter(false);
        var result = await Ask(_source.RefreshData, nameof(_source.RefreshData));
        _hasPage |= result.state == Success;
        _hasFailed = result.state == Failed;
        if (Alive && waiting) waiting.Active = false;
        if (Alive && result.state == Success) ShowFirstPage(result.dataList ?? []);
        if (Alive) Refreshed?.Invoke(result.state);
        if (Alive) await CloseHeader(result.state, atOnce: isFirst && result.state == Success);
        return result.state;
    }

    void ShowFirstPage(List<UIScrollViewData> entries)
    {
        Replace(entries);
        scroller.Reload(refreshVisible: true);
        if (dataList.Count > 0) MoveLoadMorePos();
        Notify(dataList.Count > 0 ? onAfterRefresh : onRefreshedAndEmptyData, nameof(onRefreshedAndEmptyData));
    }

    void Replace(List<UIScrollViewData> entries)
    {
        if (entries == dataList) return;
        dataList.Clear();
        dataList.AddRange(entries);
    }

    async Task LoadMore()
    {
        loading = true;
        try
        {
            Notify(onBeforeLoadMore, nameof(onBeforeLoadMore));
            if (!Alive) return;
            ReserveFooterRoom(times: 2);
            ShowFooter(true).OrNull()?.OnLoading();

            var result = await Ask(_source.LoadMoreData, nameof(_source.LoadMoreData));
            if (!Alive) return;
            if (result.state == Failed) ShowLoadMoreError();
            else if (result.state == Canceled) ShowFooter(false);
            else if (result.dataList is { Count: > 0 } entries) await Append(entries);
            else ShowEnd();
        }
        finally
        {
            (loading, _missedScroll) = (false, false);
        }
    }

    async Task Append(List<UIScrollViewData> entries)
    {
        while (Alive && !_reloadWanted && Speed > AppendSpeed) await Wait.FrameEnd();
        if (!Alive || _reloadWanted) return;
        dataList.AddRange(entries);
        ShowFooter(false);
        scroller.Reload(keepPosition: true);
        MoveLoadMorePos();
        Notify(onAfterLoadMore, "onLoadedMore");
    }

    void ShowLoadMoreError()
    {
        _loadMorePos = 1;
        ShowFooter(true).OrNull()?.OnLoadError();
        Notify(onErrorLoadMore, nameof(onErrorLoadMore));
    }

    void ShowEnd()
    {
        loadedAll = true;
        if (dataList.Count == 0)
        {
            ShowFooter(false);
            return;
        }

        if (allowBottomCellAutoFit)
        {
            EngineLog.Info($"{dataList[^1].cellSize}++++++++{NewLastCellSize}", this);
            dataList[^1].cellSize = NewLastCellSize;
            RefreshInPlaceByRealPos();
        }

        // Told also when it stays hidden: it must not come back later as a spinner.
        ShowFooter(scroller.ScrollSize > 0 || showMoreStatusIfScrollSizeZero).OrNull()?.OnReachedBottom();
        Notify(onLoadMoreReachedEnd, nameof(onLoadMoreReachedEnd));
    }

    void MoveLoadMorePos()
    {
        if (!enableScrollDownAutoLoading) return;
        _loadMorePos = (float)Math.Max(0, dataList.Count - autoLoadingDeltaPosition) / dataList.Count;
    }

    void OnScrolled(float position)
    {
        LoadMoreIfDue();
        if (!Alive) return;
        if (scroller.NormalizedPosition < _loadMorePos) ShowFooter(false);
        else if (loadedAll && (scroller.ScrollSize > 0 || showMoreStatusIfScrollSizeZero)) ShowFooter(true);
        scrollerScrolledAction?.Invoke();
    }

    void LoadMoreIfDue()
    {
        _missedScroll = loading;
        if (loading || loadedAll || Covered || dataList.Count == 0) return;

        // What stands there is no page, such as the header of a profile.
        if (_hasFailed && !_hasPage) return;
        var isShort = scroller.ScrollSize == 0 || dataList.Count == 1;
        if (isShort || scroller.NormalizedPosition >= _loadMorePos) LoadMoreData();
    }

    /// <summary>A source that throws or answers nothing has failed.</summary>
    async Task<UIScrollViewLoadDataResult> Ask(Func<Task<UIScrollViewLoadDataResult>> load, string name)
    {
        try
        {
            if (await load() is { } result) return result;
            EngineLog.Warn($"UIScrollViewDataSource.{name}() should not return null", this);
        }
        catch (Exception e)
        {
            EngineLog.Exception(e, this);
        }

        return new(Failed);
    }
}
