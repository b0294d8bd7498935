namespace Lumo.App.CreatePanel;

/// <summary>The strip of categories above the pages of a chooser. A few stand in its middle.</summary>
public class ProduceFirstScrollController : Component, IListSource
{
    const float RollSeconds = 0.3f;

    public ProduceFirstCell firstCell;

    List<ProduceHeaderModel> _data = [];
    CategoryPager _pager;

    public int currentCell { get; private set; }

    ListScroller Scroller => field ? field : field = Get<ListScroller>()!;

    float CellWidth => firstCell.Rect.Area.Width;

    /// <summary>Begins with the first one.</summary>
    public void SetData(List<ProduceHeaderModel> data, CategoryPager pager)
    {
        (_data, _pager) = (data, pager);
        var spare = Math.Max(Rect.Area.Width - data.Count * CellWidth, 0);
        Scroller.Padding = Scroller.Padding with { Left = (int)spare / 2 };
        Scroller.Source = this;
        if (data.Count > 0) pager.ScrollTo(0);
    }

    /// <summary>Not while the pages slide.</summary>
    public void Choose(int index)
    {
        if (!_pager.IsFinishScroll) return;
        currentCell = index;
        Scroller.Redraw();
        Scroller.JumpTo(index, 0.5f, 0.5f, seconds: RollSeconds, ease: Ease.OutCubic);
        _pager.ScrollTo(index);
    }

    int IListSource.Count(ListScroller scroller) => _data.Count;

    float IListSource.Size(ListScroller scroller, int index) => CellWidth;

    ListCell IListSource.Cell(ListScroller scroller, int dataIndex, int cellIndex)
    {
        var cell = (ProduceFirstCell)scroller.Take(firstCell);
        cell.Init(_data[dataIndex], dataIndex == currentCell, this);
        return cell;
    }
}
