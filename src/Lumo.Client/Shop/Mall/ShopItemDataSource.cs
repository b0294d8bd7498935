using Lumo.App.Data;

namespace Lumo.App;

/// <summary>Makes rows of two cards out of the pages of the mall.</summary>
public abstract class ShopItemDataSource : ItemListDataSource<ShopElementData>
{
    const int GachaHeight = 392;

    protected override UIScrollViewData? PrepareScrollViewData(ShopElementData data)
    {
        switch (data)
        {
            case { type: ShopElementData.ElementType_Gacha, gacha: { } gacha }:
                return new(gacha, GachaHeight);
            case { type: ShopElementData.ElementType_MallItem, mallItem: { } item }:
                return ShopDataManager.Instance.UpdateData(ShopDataForUpdate.Of(item)) is { } shop
                    ? new(new ItemFeedData(shop), RowHeight)
                    : null;
            default:
                EngineLog.Error($"Unkown Shop Element Type....{data.type}");
                return null;
        }
    }

    protected sealed override void ProcessRefreshResultList(List<UIScrollViewData> entries) => Pair(entries);

    protected sealed override void ProcessLoadMoreResultList(List<UIScrollViewData> entries) => Pair(entries);

    int RowHeight => (int)MathF.Ceiling(Get<ShopScrollController>()!.itemCell.Rect.Area.Height);

    /// <summary>A draw between two things comes after the row of both. Rows never reach over two pages.</summary>
    static void Pair(List<UIScrollViewData> entries)
    {
        ShopItemFeedData? open = null;
        for (var i = 0; i < entries.Count; i++)
        {
            if (entries[i].data is not ItemFeedData item) continue;
            if (open == null)
            {
                entries[i].data = open = new(item);
                continue;
            }

            open.datas[1] = item;
            open = null;
            entries.RemoveAt(i--);
        }
    }
}
