/*
 * Hands list entries to row cells; an entry must hold an array of assets, as CreateSourceBase cuts
 * them, not a single one.
 */
namespace Lumo.App.CreatePanel;

public class CreateCommonController : CellListController<CreateAMD_CommonData[], CreateCommonBigCell>
{
    public CreateCommonBigCell bigCell;

    protected override CreateCommonBigCell Template => bigCell;

    protected override void Fill(CreateCommonBigCell cell, UIScrollViewData entry) =>
        cell.SetData((CreateAMD_CommonData[])entry.data!, Pictures, List);
}
