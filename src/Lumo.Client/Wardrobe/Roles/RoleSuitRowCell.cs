namespace Lumo.App.Panel;

/// <summary>Two role suits side by side, or the last one alone.</summary>
public class RoleSuitRowCell : ListCell
{
    public RoleSuitCell[] RowCell = [];

    public void SetData(RoleSuitData[] suits, WebTextureLoader pictures, Action<RoleSuitData>? choose)
    {
        foreach (var (i, cell) in RowCell.Index())
        {
            // Keeps its place in the row.
            cell.Get<UiGroup>()!.Frozen = i >= suits.Length;
            cell.Get<UiGroup>()!.Alpha = i < suits.Length ? 1 : 0;
            if (i < suits.Length) cell.SetData(suits[i], pictures, choose);
        }
    }
}
