using Lumo.App.IAP;

namespace Lumo.App.Panel;

/// <summary>The page of the monthly card.</summary>
public class MoonCardDetailPage : ExpenseDetailPage
{
    /// <summary>A card that runs for so long cannot be made longer.</summary>
    const int MostDays = 365;

    protected override bool IsOpen => Refusal(detailData!) == null;

    protected override void SetBaseData(ExpenseDetailData detail)
    {
        category.Object.Active = leftCount.Object.Active = false;
        price.Text = CashPrice.Of(detail.amount);
    }

    protected override string? Refusal(ExpenseDetailData detail) =>
        int.TryParse(detail.topValue, out var days) && days >= MostDays ? LumoLocalMessage.MoonCardOverLimit : null;
}
