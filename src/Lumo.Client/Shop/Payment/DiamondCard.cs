/*
 * Shows one pack with its price and promotion, and buys it on a tap. SetData keeps the product and
 * the page, which OnPointerClick passes to Buy. With fewer than two channels Buy calls
 * DoMakePurchase directly; otherwise it opens a DepositDialog that calls it with the chosen
 * channel. The page is held open from the tap on and freed when the purchase ends or the dialog
 * closes.
 */
using Lumo.App.Data;
using Lumo.App.IAP;
using Lumo.App.Panel;

namespace Lumo.App.Payment;

/// <summary>A pack of diamonds. A tap buys it.</summary>
public class DiamondCard : Component, IPointerClick
{
    const float FadeSeconds = 0.05f;

    public Sprite diamond, coin;

    /// <summary>The currencies of the pack and of its present.</summary>
    public Image nameType, type;

    public RawImageControl displayIcon;
    public RichLabel nameText, buttonAmountText, promotionDescriptionText, promotionValueText;
    public SceneObject promotionGroup;

    IAPProduct? _product;
    ITopUpPage? _depositPanel;

    public void SetData(IAPProduct? product, WebTextureLoader pictures, ITopUpPage? page)
    {
        // Both icons start transparent and only a known currency makes them visible, so a pack of
        // another type shows none.
        nameType.Color = nameType.Color with { A = 0 };
        type.Color = type.Color with { A = 0 };
        // On a new card the fields then stay null, and a tap does nothing.
        if (product == null || page == null) return;

        (_product, _depositPanel) = (product, page);
        buttonAmountText.Text = product.amountString ?? "";
        nameText.Text = LabelIn(product.name ?? "");
        if (SpriteOf(product.type).OrNull() is { } sprite)
        {
            nameType.Sprite = sprite;
            nameType.Color = nameType.Color with { A = 1 };
        }

        ShowPromotion(product.cashProductPromotion);
        displayIcon.Load(pictures, product.picture);
    }

    public void OnPointerClick(PointerEvent e)
    {
        if (_product != null && _depositPanel != null) Buy(_product, _depositPanel).Forget();
    }

    /// <summary>Buys, and lists the packs anew when that has worked.</summary>
    public static async Task<IAPPurchaseResultData> DoMakePurchase(string channel, IAPProduct product, ITopUpPage page)
    {
        try
        {
            var user = $"{DataManager.Instance.userInfo?.id}";
            var item = product.checkoutName ?? "";
            // The promotion is part of the reported item: a pack "60" with the promotion "Extra"
            // is sent as "60 | Extra".
            if (product.cashProductPromotion is { } promotion) item += $" | {promotion.description}";
            ServiceCommon.Instance.SendStartPayEvent(user, Stamp(), item, product.amount);
            var outcome = await IAPManager.Instance.MakePurchaseWithUI(channel, product.id ?? "");
            // Any other outcome goes back without the finish event, and the list stays as it is.
            if (outcome.result != IAPPurchaseResult.Success) return outcome;
            ServiceCommon.Instance.SendFinishPayEvent(user, Stamp(), item, product.amount);
            // The refresh can destroy the very card that was tapped. This method is static and
            // holds only the page and the product, so it does not depend on that card.
            page.RefreshPanel();
            return outcome;
        }
        finally
        {
            // Runs after success, refusal and exception alike, so a failed purchase does not leave
            // the page locked.
            page.SetCanPopPanel(true);
        }

        static string Stamp() => $"{DateTimeOffset.Now.ToUnixTimeMilliseconds()}";
    }

    /// <summary>A name may begin with a tag, such as "&lt;b>60".</summary>
    static string LabelIn(string name) => name.Split('>') is [_, var label, ..] ? label : name;

    static async Task Buy(IAPProduct product, ITopUpPage page)
    {
        page.SetCanPopPanel(false);
        var channels = IAPManager.Instance.GetAllChannels();
        // With one channel there is nothing to choose. With none, "" is passed on as the channel.
        if (channels.Count < 2)
        {
            await DoMakePurchase(channels.FirstOrDefault() ?? "", product, page);
            return;
        }

        var isShown = UIDialogManager.Instance.ShowDepositDialog(new DepositDialog.DepositData
        {
            iapProduct = product,
            depositPanel = page,
            onMakePurchaseFunc = (channel, bought) => DoMakePurchase(channel, bought, page),
        }, _ => page.SetCanPopPanel(true));
        // A dialog that was not shown gives no callback, so the page is freed here.
        if (!isShown) page.SetCanPopPanel(true);
    }

    /// <summary>Of what the pack gives; none for other products.</summary>
    Sprite? SpriteOf(int productType) => productType switch { 0 => diamond, 1 => coin, _ => null };

    void ShowPromotion(CashProductPromotion? promotion)
    {
        // A promotion without a description counts as none and hides the whole group.
        promotionGroup.Active = !string.IsNullOrEmpty(promotion?.description);
        if (promotion == null || !promotionGroup.Active) return;
        promotionDescriptionText.Text = promotion.description!;
        promotionValueText.Text = $"{promotion.amount}";
        // Only the two currencies have a sprite. For another type the texts still show, and the
        // icon keeps the transparency that SetData gave it.
        if (promotion.type is not ("diamond" or "coin")) return;
        type.Sprite = promotion.type == "diamond" ? diamond : coin;
        type.FadeTo(1, FadeSeconds);
    }
}
