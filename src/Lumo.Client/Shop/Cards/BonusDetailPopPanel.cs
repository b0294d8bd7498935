/*
 * Fills the page of a pack from its detail data and decides whether it can be bought: Refusal
 * gives the reason against it, and IsOpen holds when there is none.
 */
using Lumo.App.IAP;

namespace Lumo.App.Panel;

/// <summary>The page of a pack.</summary>
public class BonusDetailPopPanel : ExpenseDetailPage
{
    protected override bool IsOpen => Refusal(detailData!) == null;

    protected override void SetBaseData(ExpenseDetailData detail)
    {
        category.Text = detail.categoryText ?? "";
        leftCount.Text = detail.bottomDesc ?? "";
        price.Text = detail.amount == 0 ? "" : CashPrice.Of(detail.amount);
        if (detail.category is not (ProductCategory.Pack or ProductCategory.CardPack))
            Say(LocaleKey.BonusDetailPopPanel_DisplayUI_Toast, ToastSeconds);
    }

    protected override string? Refusal(ExpenseDetailData detail)
    {
        // Checked before the limit, so a card pack with activeStatus 0 and periodBuyLimit 0 gives
        // NotActiveMoonCard.
        if (detail is { category: ProductCategory.CardPack, activeStatus: 0 })
            return LumoLocalMessage.NotActiveMoonCard;
        return detail.periodBuyLimit < 1 ? LumoLocalMessage.PurchCountNotEnough : null;
    }
}
