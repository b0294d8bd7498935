/*
 * Gives every row of type TRow the same template and passes its entry to Fill; other data gets no
 * cell, so Fill can cast.
 */
namespace Lumo;

/// <summary>Fills a list whose rows all look alike.</summary>
public abstract class CellListController<TRow, TCell> : ListController where TCell : ListCell
{
    protected abstract TCell Template { get; }

    public sealed override ListCell? GetCellForData(object? data) => data is TRow ? Template : null;

    public sealed override void SetDataForCell(ListCell cell, UIScrollViewData data) => Fill((TCell)cell, data);

    protected abstract void Fill(TCell cell, UIScrollViewData entry);
}
