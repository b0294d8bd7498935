namespace Lumo.App.Panel;

/// <summary>Fills a list of role suits.</summary>
public class RoleSuitScrollerController : CellListController<RoleSuitData[], RoleSuitRowCell>
{
    public RoleSuitRowCell roleSuitRowCell;

    /// <summary>A suit was tapped.</summary>
    public Action<RoleSuitData>? clickCellCallback { get; set; }

    protected override RoleSuitRowCell Template => roleSuitRowCell;

    protected override void Fill(RoleSuitRowCell cell, UIScrollViewData entry) =>
        cell.SetData((RoleSuitData[])entry.data!, Pictures, clickCellCallback);
}
