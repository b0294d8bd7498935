/*
 * Picks the cell template by the type of the notice, and fills the cell.
 */
namespace Lumo.App;

public class NoticeOfficialPostScroller : ListController
{
    public NoticeOfficialCell officialCellPrefab;
    public NoticeOfficialTextCell officialTextCellPrefab;

    public override ListCell? GetCellForData(object? data) => data is not OfficialFeedData row ? null
        : row.officialData.type == OfficialData.Text ? officialTextCellPrefab
        : officialCellPrefab;

    /// <summary>
    /// The cast holds for both templates, as NoticeOfficialCell derives from
    /// NoticeOfficialTextCell.
    /// </summary>
    public override void SetDataForCell(ListCell cell, UIScrollViewData data) =>
        ((NoticeOfficialTextCell)cell).SetData((OfficialFeedData)data.data!, Pictures);
}
