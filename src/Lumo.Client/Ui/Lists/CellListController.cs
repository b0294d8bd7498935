namespace Lumo;

/// <summary>
/// Fills a list whose rows all look alike. It owns their pictures, and shows "emptyInfo" while there are no rows.
/// </summary>
public abstract class CellListController<TRow, TCell> : UIScrollViewControllerBase where TCell : ListCell
{
    public SceneObject emptyInfo;

    protected WebTextureLoader Pictures { get; } = new(16);

    protected UIScrollView List { get; private set; } = null!;

    protected abstract TCell Template { get; }

    public override void Init(UIScrollView scrollView)
    {
        List = scrollView;
        scrollView.onRefreshedAndEmptyData = () => emptyInfo.Active = true;
        scrollView.onAfterRefresh = () => emptyInfo.Active = false;
    }

    public sealed override ListCell? GetCellForData(object? data) => data is TRow ? Template : null;

    public sealed override void SetDataForCell(ListCell cell, UIScrollViewData data) => Fill((TCell)cell, data);

    protected abstract void Fill(TCell cell, UIScrollViewData entry);

    protected override void OnDestroyed() => Pictures.CleanCache();
}
