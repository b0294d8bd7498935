using Lumo.Server.Money;

namespace Lumo.Client.Tests;

public class MonthlyCardJourneyTests : ShopTest
{
    [Theory]
    [InlineData("en", "mainland")]
    [InlineData("zh", "oversea")]
    public void The_monthly_card_opens_its_packs(string language, string region)
    {
        GoHome(language, region);
        const string pay = "tap DepositDialog/payButton\ntap LocalCheckoutDialog/payButton";
        Play($"""
            tap missionButton
            wait MissionSimpleCell
            tap signTab
            wait MissionLoginGridCell
            wait 1
            picture card-way-{language}
            tap MoonCardLogin
            wait MoonCardAndMoonBonusCell
            wait 1
            picture cards-{language}
            tap MoonBonusCell[1]
            wait purchaseButton
            wait 1
            tap purchaseButton
            wait toast
            picture pack-closed-{language}
            key back
            wait gone BonusDetailPopPanel
            tap MoonCardAndMoonBonusCell[1]
            wait purchaseButton
            wait 1
            picture card-{language}
            tap purchaseButton
            {pay}
            wait SureButton
            wait 0.5
            picture card-bought-{language}
            tap SureButton
            wait gone DepositDialog
            wait 1
            picture card-active-{language}
            key back
            wait gone MoonCardDetailPopPanel
            wait gone inactiveStatus
            tap bonus
            wait BonusCell
            wait 1
            picture packs-{language}
            tap BonusCell[1]
            wait purchaseButton
            wait 1
            picture pack-{language}
            tap BonusDetailPopPanel/exitButton
            wait gone BonusDetailPopPanel
            tap diamond
            wait DiamondCard[6]
            wait 1
            picture cards-diamonds-{language}
            key back
            wait MissionMainPanel
            """);
        Assert.Equal(610, Balance(Currency.Diamond));
    }
}
