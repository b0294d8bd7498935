/*
 * Draws one thing of the mall from its shared record and redraws it when the record reports a
 * change. SetData moves the subscription from the old record to the new one, and OnShopDataChange
 * writes the texts, the icons and either the price or the mark of ownership. A press opens the
 * details by the record's id. The subscription lasts until the next SetData or the card's end.
 */
using Lumo.App.Data;
using Lumo.App.Panel;

namespace Lumo.App;

/// <summary>A thing of the mall. It follows the shared record, so a purchase shows wherever the thing does.</summary>
public class ItemCard : Component
{
    const int Female = 1, Male = 2;
    const float NumberSize = 42, WordSize = 36;

    public Button detailsButton;
    public RawImageControl shopInfoIcon;
    public Label itemNameText, posText, priceText, originalPriceText;
    public Image genderIcon, currencyIcon;
    public Sprite maleIcon, femaleIcon, neutralIcon, coinSprite, diamondSprite, SparkSprite;
    public SceneObject price, spaceBox1, isOwn;

    ItemFeedData? _itemData;
    WebTextureLoader? _pictures;

    public void SetData(ItemFeedData? item, WebTextureLoader pictures)
    {
        if (item == null) return;
        // This must come before _itemData is replaced; otherwise a reused card would still be
        // redrawn by the thing it showed before.
        _itemData?.shop.UnsubscribeChangeEvent(OnShopDataChange);
        (_itemData, _pictures) = (item, pictures);
        OnShopDataChange(item.shop);
        LoadTexture();
        item.shop.SubscribeChangeEvent(OnShopDataChange);
    }

    public void LoadTexture()
    {
        if (_itemData != null) shopInfoIcon.Load(_pictures!, _itemData.shop.CoverPicture);
    }

    public void OnShopDataChange(ShopDataSingleInstanced shop)
    {
        (itemNameText.Text, posText.Text) = (shop.Name, shop.ThirdCategory);
        genderIcon.Sprite = shop.ApplyGender switch { Male => maleIcon, Female => femaleIcon, _ => neutralIcon };
        // 1 shows the mark and 0 the price; any other value shows neither.
        isOwn.Active = shop.IsOwn == 1;
        price.Active = shop.IsOwn == 0;
        if (shop.IsOwn != 0) return;

        // The sign belongs to a number. At price 0 PriceLines writes a word instead, in size 36
        // rather than 42.
        currencyIcon.Object.Active = spaceBox1.Active = shop.Price > 0;
        currencyIcon.Sprite = PriceLines.SignOf(shop.CurrencyType, coinSprite, diamondSprite, SparkSprite);
        new PriceLines(priceText, originalPriceText, "ItemCard/SetData", NumberSize, WordSize)
            .Show(shop.Price, shop.OriginalPrice, shop.IsDiscount != 0);
    }

    protected override void OnStarted()
    {
        detailsButton.Clicked.Clear();
        detailsButton.Clicked.Add(() =>
        {
            if (_itemData != null) UIPanelManager.Instance.PushPanel(ScreenName.ProductDetailsPanel, _itemData.shop.Id);
        });
    }

    protected override void OnDestroyed() => _itemData?.shop.UnsubscribeChangeEvent(OnShopDataChange);
}
