namespace Lumo.App.CreatePanel;

/// <summary>Shows one page for each category, and slides from one to the next.</summary>
public abstract class CategoryPager : Component
{
    readonly Dictionary<int, RectNode> _pages = [];

    /// <summary>-1 until a page has been shown.</summary>
    public int currentDataIndex { get; private set; } = -1;

    /// <summary>While it slides, it takes neither touches nor another category.</summary>
    public bool IsFinishScroll { get; private set; } = true;

    protected virtual float SlideSeconds => 0.3f;

    UiGroup Group => field ? field : field = Get<UiGroup>().OrNull() ?? Add<UiGroup>();

    /// <returns>False when nothing changes.</returns>
    public bool ScrollTo(int index)
    {
        if (index == currentDataIndex || !IsFinishScroll) return false;
        var (going, isNew) = (_pages.GetValueOrDefault(currentDataIndex), !_pages.ContainsKey(index));
        var coming = isNew ? _pages[index] = MakePage(index) : _pages[index];
        var way = (index > currentDataIndex ? 1 : -1) * Rect.Area.Width;
        currentDataIndex = index;
        coming.Object.Active = true;
        if (!going)
        {
            Fill(index);
            return true;
        }

        IsFinishScroll = Group.BlocksPointers = false;
        going.MoveXTo(-way, SlideSeconds).With(Ease.OutQuad).OnDone(() => going.Object.Active = false);
        coming.AnchoredPosition = new(way, 0);
        coming.MoveXTo(0, SlideSeconds).With(Ease.OutQuad).OnDone(() =>
        {
            IsFinishScroll = Group.BlocksPointers = true;
            if (isNew) Fill(index);
        });
        return true;
    }

    protected abstract RectNode MakePage(int index);

    /// <summary>Once, when the page stands, so that the slide does not stumble.</summary>
    protected abstract void Fill(int index);
}
