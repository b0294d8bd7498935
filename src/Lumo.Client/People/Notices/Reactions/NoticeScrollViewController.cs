/*
 * Fills the notice list from one cell template, handing each cell its row and the shared picture
 * loader.
 */
namespace Lumo.App.Notice;

public class NoticeScrollViewController : CellListController<NoticeCellData, NoticeCellView>
{
    public NoticeCellView noticeCellPrefab;

    protected override NoticeCellView Template => noticeCellPrefab;

    protected override void Fill(NoticeCellView cell, UIScrollViewData entry) =>
        cell.SetData((NoticeCellData)entry.data!, Pictures);
}
