using Lumo.App.Panel;
using Lumo.App.UI;

namespace Lumo.App;

/// <summary>Fills a list of the mall with rows of cards and with lucky draws.</summary>
public class ShopScrollController : ListController
{
    public ShopItemCell itemCell;
    public ShopGachaEntranceCell? gachaCell;

    int? _filter;

    protected override void OnCreated() =>
        MessageManager.Instance.SubscribeMessage(MessageManager.MSG_REQUEST_FREE_MEMORY, FreeMemory);

    public override ListCell? GetCellForData(object? data) => data switch
    {
        ShopItemFeedData => itemCell,
        ShopGachaEntranceData => gachaCell,
        _ => null,
    };

    public override void SetDataForCell(ListCell cell, UIScrollViewData data)
    {
        if (cell is ShopItemCell row) row.SetData((ShopItemFeedData)data.data!, Pictures);
        else ((ShopGachaEntranceCell)cell).SetData((ShopGachaEntranceData)data.data!, Pictures);
    }

    /// <summary>Loads anew unless the list shows this choice already.</summary>
    public void Filter(int gender)
    {
        if (_filter == gender) return;
        Get<ShopFilteredItemDataSource>()!.applyGender = gender;
        _filter = gender;
        ForceRefreshData();
    }

    /// <summary>Several lists may share one; only that of the list in view is shown.</summary>
    public void UseRetry(RetryPanel panel) => _ = new RetryCover(List, panel);

    public void ForceRefreshData()
    {
        Clear();
        List.ReloadWhenFree();
    }

    protected override void OnEnabled()
    {
        // Pictures that were given up while the list was hidden come back.
        if (List) List.RefreshActiveCellViews();
    }

    protected override void OnDestroyed()
    {
        MessageManager.Instance.UnsubscribeMessage(MessageManager.MSG_REQUEST_FREE_MEMORY, FreeMemory);
        base.OnDestroyed();
    }

    void FreeMemory(string message, object? sender, object? data) => Pictures.CleanCache();
}
