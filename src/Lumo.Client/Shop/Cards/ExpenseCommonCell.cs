/*
 * Shows cards and packs as list cells that open a detail page when tapped. UpdateData in the base
 * class stores the entry and writes name and prices; the subclasses call it first, then add their
 * own texts and picture from the stored data. OnPointerClick later hands that same data to the
 * page it opens.
 */
using Lumo.App.IAP;

namespace Lumo.App.Panel;

/// <summary>A card or pack in a list. A tap opens its page.</summary>
public abstract class ExpenseCommonCell : ListCell, IPointerClick
{
    public Label displayName;
    public RichLabel price, originPrice;

    /// <summary>
    /// Null until the first UpdateData; the subclasses read it as present, so a tap has to come
    /// after that.
    /// </summary>
    protected MoonCardAndBonusFeedData? data { get; private set; }

    public virtual void UpdateData(UIScrollViewData entry, WebTextureLoader pictures)
    {
        data = (MoonCardAndBonusFeedData)entry.data!;
        var product = data.data;
        displayName.Text = product.name ?? "";
        price.Text = CashPrice.Of(product.amount);
        originPrice.Text = StruckThrough(product.originalAmount);
    }

    public abstract void OnPointerClick(PointerEvent e);

    /// <summary>An empty text for no earlier price.</summary>
    internal static string StruckThrough(ulong amount) =>
        amount == 0 ? "" : $"<s>{CashPrice.Of(amount)}</s>";
}

public class BonusCell : ExpenseCommonCell
{
    public RawImageControl picture;
    public Label limitDescribe, leftCount;

    public override void UpdateData(UIScrollViewData entry, WebTextureLoader pictures)
    {
        base.UpdateData(entry, pictures);
        limitDescribe.Text = data!.data.topDesc ?? "";
        leftCount.Text = data.data.bottomDesc ?? "";
        picture.Load(pictures, data.data.picture);
    }

    public override void OnPointerClick(PointerEvent e) =>
        ExpenseDetailArgument.Open(ScreenName.BonusDetailPopPanel, data!);
}

/// <summary>The monthly card itself, or a pack for those who have it, faint for all others.</summary>
public class MoonCardAndMoonBonusCell : ExpenseCommonCell
{
    const float FadeSeconds = 0.1f, ClosedAlpha = 0.3f;

    public UiGroup canvasGroup;
    public Label activeStatus, inactiveStatus, leftInfo;
    public RawImageControl thumbnail;

    public override void UpdateData(UIScrollViewData entry, WebTextureLoader pictures)
    {
        base.UpdateData(entry, pictures);
        var product = data!.data;
        // Wraps the price that the base call has just written, so it must follow that call. Each
        // update starts from a fresh price, and the template is never applied twice.
        price.Text = Locale.GetText(LocaleKey.MoonCardAndMoonBonusCell_DealWithPriceDetail, price.Text);
        leftInfo.Text = product.bottomDesc ?? "";
        ShowStatus(product, isActive: product.activeStatus == 1);
        thumbnail.Load(pictures, product.picture);
    }

    /// <summary>
    /// Only the category picks the page, not the status: an inactive card pack still opens, and its
    /// page then gives the refusal.
    /// </summary>
    public override void OnPointerClick(PointerEvent e) => ExpenseDetailArgument.Open(
        data!.data.category == ProductCategory.Card
        ? ScreenName.MoonCardDetailPopPanel : ScreenName.BonusDetailPopPanel, data);

    void ShowStatus(MoonCardAndBonusData product, bool isActive)
    {
        // Switches the label's parent, so whatever else lies under that node appears and vanishes
        // with it.
        inactiveStatus.Node.Parent!.Object.Active = !isActive;
        if (product.category == ProductCategory.Card)
        {
            activeStatus.Object.Active = isActive;
            activeStatus.Text = product.topDesc ?? "";
            inactiveStatus.Text = LumoLocalMessage.InActiveStatus;
        }
        else
        {
            // A fade still running from earlier data would compete with the new one for the alpha.
            Tween.KillAll(canvasGroup);
            canvasGroup.FadeTo(isActive ? 1 : ClosedAlpha, FadeSeconds);
        }
    }
}
