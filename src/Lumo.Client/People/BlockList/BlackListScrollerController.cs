namespace Lumo;

public class BlackListScrollerController : CellListController<BlackListCellData, UserBlackListCell>
{
    public UserBlackListCell cellPrefab;

    protected override UserBlackListCell Template => cellPrefab;

    protected override void Fill(UserBlackListCell cell, UIScrollViewData entry) => cell.SetData(entry, Pictures, List);
}
