namespace Lumo.App.Data;

public class ShopDataManager : SharedRecordCache<ShopDataManager, ShopDataSingleInstanced>
{
    /// <summary>Merges into the item's record, which is made when it is new. None without an id.</summary>
    public ShopDataSingleInstanced? UpdateData(ShopDataForUpdate? update)
    {
        if (update is not { id: >= 0 }) return null;
        if (!dict.TryGetValue(update.id, out var item)) dict[update.id] = item = new(update.id);
        item.UpdateData(update);
        return item;
    }

    protected override void ForgetViewer(ShopDataSingleInstanced record) => record.UpdateData(new() { isOwn = 0 });
}
