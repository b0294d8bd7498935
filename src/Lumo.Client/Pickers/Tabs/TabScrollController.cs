using Lumo.App.Data;

namespace Lumo.App.CreatePanel;

/// <summary>The strip of tabs above the lists of a picker.</summary>
public class TabScrollController : CellListController<TabData, TabCell>
{
    const float RollSeconds = 0.3f;

    public TabCell tab_cell;

    TabData? _chosen;

    /// <summary>Gets each tab that is chosen, and its place.</summary>
    public Action<TabData, int>? Chosen { get; set; }

    protected override TabCell Template => tab_cell;

    TabDataSource Source => Get<TabDataSource>()!;

    IEnumerable<TabData> Tabs => List.dataList.Select(entry => (TabData)entry.data!);

    /// <summary>The tab of the last choice, else the first one.</summary>
    TabData? Start
    {
        get
        {
            var last = CurrentCellData.Instance.LastLists.GetValueOrDefault(Source.the_tabName);
            return Tabs.FirstOrDefault(tab => tab.listName == last) ?? Tabs.FirstOrDefault();
        }
    }

    /// <summary>Chooses the tab to begin with; false when there are none.</summary>
    public async Task<bool> Load(string category)
    {
        Source.the_tabName = category;
        await List.WaitRefreshDataSource();
        if (!this || Start is not { } start) return false;
        Choose(start, Tabs.ToList().IndexOf(start));
        return true;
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
        cell.SetData(tab, this, chosen: tab.listName == (_chosen ?? Start)?.listName);
    }
}
