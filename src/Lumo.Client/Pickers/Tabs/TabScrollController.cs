namespace Lumo.App.CreatePanel;

/// <summary>The strip of tabs above the lists of a picker.</summary>
public class TabScrollController : CellListController<TabData, TabCell>
{
    const float RollSeconds = 0.3f;

    public TabCell tab_cell;

    TabData? _chosen;

    /// <summary>Gets each tab that is chosen, and its place.</summary>
    public Action<TabData, int>? Chosen { get; set; }

    public TabData? First => List.dataList is [{ data: TabData first }, ..] ? first : null;

    protected override TabCell Template => tab_cell;

    public Task Load(string category)
    {
        Get<TabDataSource>()!.the_tabName = category;
        return List.WaitRefreshDataSource();
    }

    internal void Choose(TabData tab, int index)
    {
        _chosen = tab;

        // The strip rests while the lists slide, and brings the neighbours of the tab into sight.
        Get<TabTimeClock>()!.hold_time = 0;
        List.scroller.JumpTo(index, viewOffset: 0.5f, cellOffset: 0.5f, seconds: RollSeconds, ease: Ease.OutCubic);
        Chosen?.Invoke(tab, index);
    }

    protected override void Fill(TabCell cell, UIScrollViewData entry)
    {
        var tab = (TabData)entry.data!;
        cell.SetData(tab, this, chosen: tab.listName == (_chosen ?? First)?.listName);
    }
}
