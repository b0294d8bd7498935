namespace Lumo.App;

/// <summary>Two cards side by side.</summary>
public class ShopItemCell : ListCell
{
    public ItemCard leftCard, rightCard;

    public void SetData(ShopItemFeedData row, WebTextureLoader pictures)
    {
        leftCard.SetData(row.datas[0], pictures);
        rightCard.Object.Active = row.datas[1] != null;
        if (row.datas[1] != null) rightCard.SetData(row.datas[1], pictures);
    }

    public override void RefreshCellView()
    {
        leftCard.LoadTexture();
        if (rightCard.Object.Active) rightCard.LoadTexture();
    }
}
