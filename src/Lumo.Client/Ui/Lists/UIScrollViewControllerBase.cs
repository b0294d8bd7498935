namespace Lumo;

/// <summary>Chooses and fills the cells of the list on its object.</summary>
public abstract class UIScrollViewControllerBase : Component
{
    /// <summary>Called once, when the list is created.</summary>
    public abstract void Init(UIScrollView scrollView);

    /// <summary>The template for this kind of record; none leaves the entry out.</summary>
    public abstract ListCell? GetCellForData(object? data);

    /// <summary>The cell is switched off, and may have shown another entry before.</summary>
    public abstract void SetDataForCell(ListCell cell, UIScrollViewData data);
}
