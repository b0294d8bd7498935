/*
 * Keeps a column of tabs and a scrolling list in step, in both directions. LoadTabs makes a tab
 * for each section with the position where it begins. A press goes through ScrollTo, which moves
 * the list there; otherwise OnLate picks the tab from the list's position. Both end in Choose,
 * which marks the tab, slides the backdrop and scrolls the column. Tabs must come in ascending
 * order of position.
 */
namespace Lumo.App;

/// <summary>The tabs beside the sections. They follow the list, and lead to its sections.</summary>
public class LeftContainerContent : Component
{
    const float ScrollSeconds = 0.3f;
    const int TabsAbove = 4;

    public LevelTwoTab levelTwoTabPrefab;
    public ListScroller scroller;
    public ToggleGroup toggleGroup;

    /// <summary>Lies behind the chosen tab.</summary>
    public RectNode backDrop;

    public ScrollArea viewPort;

    readonly List<LevelTwoTab> _tabList = [];

    /// <summary>A press has sent the list to a section; until it is there the tabs do not follow.</summary>
    Tween? _journey;

    public void LoadTabs(List<(string Name, float Position)> tabs)
    {
        _tabList.ForEach(tab => DestroyNow(tab.Object));
        _tabList.Clear();
        foreach (var (name, position) in tabs)
        {
            var tab = Copy(levelTwoTabPrefab, toggleGroup.Node);
            tab.SetData(this, name, position);
            _tabList.Add(tab);
        }

        backDrop.Object.Active = _tabList.Count > 0;
        if (_tabList.Count > 0) Choose(_tabList[0]);
    }

    public void ScrollTo(LevelTwoTab tab)
    {
        Choose(tab);
        _journey?.Kill();
        scroller.Area.Stop();
        _journey = Tween.To(() => scroller.Position, position => scroller.Position = position, tab.tabScrollPosition,
            ScrollSeconds, this).With(Ease.OutCubic);
    }

    protected override void OnLate()
    {
        // Without this, each section passed on the way would be chosen in turn. A drag lets the
        // tabs follow again at once.
        if (_journey is { Active: true } && !scroller.Area.Dragging) return;
        // With sections at 0, 500 and 900, position 620 passes the first two and the later one
        // wins. Below the first position nothing is found and the choice stays.
        var current = _tabList.FindLast(tab => scroller.Position >= tab.tabScrollPosition);
        if (current && !current.tabToggle.IsOn) Choose(current);
    }

    void Choose(LevelTwoTab chosen)
    {
        foreach (var tab in _tabList) tab.Show(tab == chosen);
        var (index, height) = (_tabList.IndexOf(chosen), chosen.Rect.Area.Height);
        Tween.KillAll(backDrop);
        backDrop.MoveYTo(-index * height, ScrollSeconds).With(Ease.OutCubic);

        // The chosen tab keeps to the middle of a long column.
        Ui.Rebuild(viewPort.Content);
        var range = viewPort.Content.Area.Height - viewPort.Viewport.Area.Height;
        // Here 1 is the top. With tabs 100 high and a range of 600, index 7 gives 1 - 300 / 600 =
        // 0.5; indexes up to 4 stay at the top.
        if (range > 0) viewPort.Normalized = new(0, 1 - Math.Clamp((index - TabsAbove) * height / range, 0, 1));
    }
}

/// <summary>Leads to one section.</summary>
public class LevelTwoTab : Component
{
    public Label selectedT, defaultT;
    public Toggle tabToggle;
    public Button tabButton;

    LeftContainerContent _column;

    public float tabScrollPosition { get; private set; }

    public void SetData(LeftContainerContent column, string title, float position)
    {
        (_column, tabScrollPosition) = (column, position);
        defaultT.Text = selectedT.Text = title;
    }

    public void Show(bool chosen)
    {
        tabToggle.SetSilently(chosen);
        (defaultT.Object.Active, selectedT.Object.Active) = (!chosen, chosen);
    }

    protected override void OnCreated() => tabButton.Clicked.Add(() => _column.ScrollTo(this));
}
