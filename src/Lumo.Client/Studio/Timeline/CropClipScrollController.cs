namespace Lumo.App.Produce;

public class CropClipScrollController : CellListController<CombinationRow, CropClipCell>
{
    public CropClipCell cropClipCell;

    protected override CropClipCell Template => cropClipCell;

    protected override void Fill(CropClipCell cell, UIScrollViewData entry) =>
        cell.SetData((CombinationRow)entry.data!);
}
