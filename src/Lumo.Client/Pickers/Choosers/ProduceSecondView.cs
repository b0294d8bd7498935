namespace Lumo.App.CreatePanel;

/// <summary>A row of things to shoot with.</summary>
public class ProduceSecondView : ListCell
{
    public List<ProduceSecondCell> cells;

    public void SetData(ReadOnlySpan<ProduceSettingData> datas, ProduceSecondBoxController box)
    {
        for (var i = 0; i < cells.Count; i++)
        {
            cells[i].Object.Active = i < datas.Length;
            if (i < datas.Length) cells[i].Init(datas[i], box);
        }
    }
}
