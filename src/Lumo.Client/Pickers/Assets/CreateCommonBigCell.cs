/*
 * Spreads one row of assets over its small cells, and renews the marks of those that are visible.
 */
namespace Lumo.App.CreatePanel;

/// <summary>A row of things to shoot with.</summary>
public class CreateCommonBigCell : ListCell
{
    public List<CreateCommonSmallCell> cell;

    public virtual void SetData(CreateAMD_CommonData[] row, WebTextureLoader pictures, UIScrollView list)
    {
        for (var i = 0; i < cell.Count; i++)
        {
            // A last row may be short: with 5 cells and 3 assets, the last two are hidden and keep
            // their old data.
            cell[i].Object.Active = i < row.Length;
            if (i < row.Length) cell[i].SetData(row[i], pictures, list);
        }
    }

    public override void RefreshCellView()
    {
        foreach (var small in cell.Where(small => small.Object.Active)) small.ShowMark();
    }
}
