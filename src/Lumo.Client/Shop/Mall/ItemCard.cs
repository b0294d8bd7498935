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
    public Label itemNameText, priceText, originalPriceText;
    public Image genderIcon, currencyIcon;
    public Sprite maleIcon, femaleIcon, neutralIcon, coinSprite, diamondSprite, SparkSprite;
    public SceneObject price, spaceBox1, isOwn;

    ItemFeedData? itemData;
    WebTextureLoader? _pictures;

    public void SetData(ItemFeedData? item, WebTextureLoader pictures)
    {
        if (item == null) return;
        itemData?.shop.UnsubscribeChangeEvent(OnShopDataChange);
        (itemData, _pictures) = (item, pictures);
        OnShopDataChange(item.shop);
        LoadTexture();
        item.shop.SubscribeChangeEvent(OnShopDataChange);
    }

    public void LoadTexture()
    {
        if (itemData != null) shopInfoIcon.Load(_pictures!, itemData.shop.CoverPicture);
    }

    public void OnShopDataChange(ShopDataSingleInstanced shop)
    {
        itemNameText.Text = shop.Name;
        genderIcon.Sprite = shop.ApplyGender switch { Male => maleIcon, Female => femaleIcon, _ => neutralIcon };
        isOwn.Active = shop.IsOwn == 1;
        price.Active = shop.IsOwn == 0;
        if (shop.IsOwn != 0) return;

        var isDiscount = shop.IsDiscount != 0;
        currencyIcon.Object.Active = spaceBox1.Active = shop.Price > 0;
        currencyIcon.Sprite = (CurrencyType)shop.CurrencyType switch
        {
            CurrencyType.DIAMOND => diamondSprite,
            CurrencyType.SPARKLE => SparkSprite,
            _ => coinSprite,
        };
        Write(priceText, shop.Price, isDiscount
            ? LocaleKey.ItemCard_SetData_priceText_text1
            : LocaleKey.ItemCard_SetData_priceText_text);
        originalPriceText.Object.Active = isDiscount;
        if (isDiscount)
            Write(originalPriceText, shop.OriginalPrice, LocaleKey.ItemCard_SetData_originalPriceText_text);
    }

    protected override void OnStarted()
    {
        detailsButton.Clicked.Clear();
        detailsButton.Clicked.Add(() =>
        {
            if (itemData != null) UIPanelManager.Instance.PushPanel(nameof(ProductDetailsPanel), itemData.shop.Id);
        });
    }

    protected override void OnDestroyed() => itemData?.shop.UnsubscribeChangeEvent(OnShopDataChange);

    /// <summary>What costs nothing has a word in place of the number.</summary>
    static void Write(Label label, int amount, string freeKey) =>
        (label.Text, label.Size) = amount < 1 ? (Locale.GetText(freeKey), WordSize) : ($"{amount}", NumberSize);
}
