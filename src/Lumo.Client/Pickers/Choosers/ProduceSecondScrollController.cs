using System.Runtime.InteropServices;

namespace Lumo.App.CreatePanel;

/// <summary>The things of one category, in rows.</summary>
public class ProduceSecondScrollController : Component, IListSource
{
    const float RowHeight = 230;

    public ProduceSecondView secondView;
    public SceneObject emptyInfo;

    List<ProduceSettingData> _data = [];
    ProduceSecondBoxController _box;

    ListScroller Scroller => field ? field : field = Get<ListScroller>()!;

    int RowLength => secondView.cells.Count;

    public void SetData(List<ProduceSettingData> data, ProduceSecondBoxController box)
    {
        (_data, _box) = (data, box);
        Scroller.Source = this;
        emptyInfo.Active = data.Count == 0;
    }

    int IListSource.Count(ListScroller scroller) => (_data.Count + RowLength - 1) / RowLength;

    float IListSource.Size(ListScroller scroller, int index) => RowHeight;

    ListCell IListSource.Cell(ListScroller scroller, int dataIndex, int cellIndex)
    {
        var row = (ProduceSecondView)scroller.Take(secondView);
        var rest = CollectionsMarshal.AsSpan(_data)[(dataIndex * RowLength)..];
        row.SetData(rest[..Math.Min(RowLength, rest.Length)], _box);
        return row;
    }
}
