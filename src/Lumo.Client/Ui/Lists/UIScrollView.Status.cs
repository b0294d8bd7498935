namespace Lumo;

public partial class UIScrollView
{
    const float ErrorSeconds = 2, LingerSeconds = 0.6f, CollapseSeconds = 0.4f;

    bool _footerHasRoom;

    /// <summary>A panel over the list tells that the refresh has failed.</summary>
    internal bool Covered { get; set; }

    /// <summary>The part of the padding before the first cell that is the header's.</summary>
    int HeaderRoom
    {
        get;
        set
        {
            var padding = scroller.Padding;
            (IsVertical ? ref padding.Top : ref padding.Left) += value - field;
            scroller.Padding = padding;
            field = value;
        }
    }

    bool IsVertical => scroller.Axis == Axis.Vertical;

    void OpenHeader()
    {
        if (!refreshStatus) return;
        refreshStatus.Object.Active = true;
        HeaderRoom = refreshStatus.GetSize();
        refreshStatus.OnLoading();
    }

    /// <param name="atOnce">
    /// The first rows come where they stay: those that slide up move away from under the finger that taps them.
    /// </param>
    async Task CloseHeader(UIScrollViewLoadDataResultState state, bool atOnce)
    {
        if (!refreshStatus || HeaderRoom == 0) return;
        if (state != UIScrollViewLoadDataResultState.Canceled && !Covered && !atOnce)
        {
            var failed = state == UIScrollViewLoadDataResultState.Failed;
            if (failed) refreshStatus.OnLoadError();
            await Linger(failed ? ErrorSeconds : LingerSeconds);
            if (!Alive) return;
            var collapse = Tween.To(() => HeaderRoom, room => HeaderRoom = room, 0, CollapseSeconds, this);
            await Linger(CollapseSeconds);
            collapse.Kill();
            if (!Alive) return;
        }

        HeaderRoom = 0;
        refreshStatus.Object.Active = false;
    }

    /// <summary>Cut short when the list is to load again.</summary>
    async Task Linger(float seconds)
    {
        var end = Clock.Now + seconds;
        while (Alive && !_reloadWanted && Clock.Now < end) await Wait.Frame();
    }

    /// <summary>Once for the life of the list.</summary>
    void ReserveFooterRoom(int times)
    {
        if (!loadMoreStatus || _footerHasRoom) return;
        _footerHasRoom = true;
        var padding = scroller.Padding;
        (IsVertical ? ref padding.Bottom : ref padding.Right) += times * loadMoreStatus.GetSize();
        scroller.Padding = padding;
    }

    /// <summary>Answers the footer, if the list has one.</summary>
    UIScrollViewLoadMoreStatusUIBase? ShowFooter(bool shown)
    {
        if (loadMoreStatus) loadMoreStatus.Object.Active = shown;
        return loadMoreStatus;
    }

    /// <summary>Header and footer stand beside the content, and move as if they were its ends.</summary>
    void PlaceStatusViews()
    {
        var content = scroller.Area.Content;
        var start = IsVertical ? -content.AnchoredPosition.Y : content.AnchoredPosition.X;
        if (refreshStatus && refreshStatus.Object.Active)
        {
            var size = refreshStatus.GetSize();
            Place(refreshStatus.Rect, start + HeaderRoom - size, size);
        }

        if (loadMoreStatus && loadMoreStatus.Object.Active)
        {
            var (size, padding) = (content.Area.Size, scroller.Padding);
            var end = IsVertical ? size.Y - padding.Bottom : size.X - padding.Right;
            Place(loadMoreStatus.Rect, start + end, loadMoreStatus.GetSize());
        }
    }

    void Place(RectNode view, float start, int size)
    {
        if (view.Parent != Node) return;
        view.Pivot = IsVertical ? new Vector2(0.5f, 1) : new Vector2(0, 0.5f);
        view.AnchorMin = IsVertical ? Vector2.UnitY : view.Pivot;
        view.AnchorMax = IsVertical ? Vector2.One : view.Pivot;
        view.SizeDelta = new Vector2(IsVertical ? 0 : size, size);
        view.AnchoredPosition = IsVertical ? new Vector2(0, -start) : new Vector2(start, 0);
    }
}
