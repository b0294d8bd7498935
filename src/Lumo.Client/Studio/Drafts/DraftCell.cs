namespace Lumo;

/// <summary>A row of draft tiles.</summary>
public class DraftCell : ListCell
{
    public DraftRowCell[] draftRowCells = [];

    public void SetData(DraftCellData[] row, WebTextureLoader loader, bool selecting)
    {
        for (var i = 0; i < draftRowCells.Length; i++)
        {
            draftRowCells[i].Object.Active = i < row.Length;
            if (i < row.Length) draftRowCells[i].SetData(row[i], loader, selecting);
        }
    }
}
