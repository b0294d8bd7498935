namespace Lumo.App.CreatePanel;

/// <summary>Fills the rows of a list of motions in a world.</summary>
public class MotionWorldScrollController : CellListController<CreateAMD_CommonData[], ActionWorldBigCell>
{
    public ActionWorldBigCell actionBigCell;

    protected override ActionWorldBigCell Template => actionBigCell;

    protected override void Fill(ActionWorldBigCell cell, UIScrollViewData entry) =>
        cell.SetData((CreateAMD_CommonData[])entry.data!, Pictures, List);
}
