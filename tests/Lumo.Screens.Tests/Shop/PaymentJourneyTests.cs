using Lumo.Server.Money;

namespace Lumo.Client.Tests;

public class PaymentJourneyTests : ShopTest
{
    [Theory]
    [InlineData("en", "mainland")]
    [InlineData("zh", "mainland")]
    [InlineData("en", "oversea")]
    [InlineData("zh", "oversea")]
    public void Diamonds_are_bought_however_the_payment_goes(string language, string region)
    {
        GoHome(language, region);
        var isStore = region == "oversea";
        var name = $"{language}-{region}";
        Play($"""
            tap tabbedNavigator/shop
            wait ShopItemCell
            tap diamond
            wait DiamondCard[6]
            wait 1
            picture wallet-{name}
            tap DiamondCard[2]
            """);
        if (!isStore) Play($"wait payButton\nwait 0.5\npicture sheet-{name}\ntap payButton");
        Play($"wait LocalCheckoutDialog\nwait 0.5\npicture checkout-{name}\ntap cancelButton\nwait toast\nwait 0.7");
        Play(isStore ? "tap DiamondCard[2]" : "tap DepositDialog/payButton");
        Play($"tap failButton\nwait toast\nwait 0.7\npicture failed-{name}");
        Assert.Equal(300, Balance(Currency.Diamond));

        Play(isStore ? "tap DiamondCard[2]" : "tap DepositCell[2]/toggle\ntap DepositDialog/payButton");
        Play($"""
            tap LocalCheckoutDialog/payButton
            wait SureButton
            wait 0.5
            picture paid-{name}
            tap SureButton
            wait DiamondCard[6]
            wait gone DepositDialog
            key back
            wait ShopItemCell
            wait 0.5
            """);
        Assert.Equal((425, 425), (Balance(Currency.Diamond), Account.GetUserDiamondsCount()));
        Assert.Equal(1, Stored("SELECT count(*) FROM ledger WHERE account = ?1 AND reason = 'purchase'", Me));
    }

    [Fact]
    public void A_way_to_pay_can_be_tried_without_the_shop()
    {
        GoHome();
        var button = new SceneObject("try", rect: true).Add<Button>();
        button.Object.Add<IAPAndroidTest>();
        Loop.Step();
        button.Clicked.Invoke();
        Play("tap LocalCheckoutDialog/payButton");
        Until(() => Balance(Currency.Diamond) == 360);
    }
}
