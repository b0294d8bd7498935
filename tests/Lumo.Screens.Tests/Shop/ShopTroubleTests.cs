using Lumo.Character;
using Lumo.Server;
using Currency = Lumo.Server.Money.Currency;

namespace Lumo.Client.Tests;

/// <summary>What may go wrong with money, and that nothing is lost, booked twice or shown twice.</summary>
public class ShopTroubleTests : ShopTest
{
    const string ToDiamonds = "tap tabbedNavigator/shop\nwait ShopItemCell\ntap diamond\nwait DiamondCard[6]";

    /// <summary>The program ends after the payment and before it hears of the delivery.</summary>
    [Theory]
    [InlineData("mainland", "/payment/query", "tap DiamondCard[2]\ntap DepositDialog/payButton")]
    [InlineData("oversea", "/payment/google/verify", "tap DiamondCard[2]")]
    public void What_was_paid_for_is_shown_at_the_next_start_and_never_again(string region, string path, string choose)
    {
        GoHome(region: region);
        using (Server.Switches.Add(new(path, Outcome.Drop)))
        {
            Play($"{ToDiamonds}\n{choose}\ntap LocalCheckoutDialog/payButton");
            Until(() => Asked(path) == 1);
            Restart();
        }

        GoHome(region: region);
        Play($"wait SureButton\nwait 0.5\npicture paid-before-{region}\ntap SureButton\nwait gone GetItemDialog");
        Assert.Equal((425, 425), (Balance(Currency.Diamond), Account.GetUserDiamondsCount()));

        StartAgain(region: region);
        Play("wait 5");
        Assert.Null(SceneObject.First<App.Panel.GetItemDialog>());
        Assert.Equal(1, Stored("SELECT count(*) FROM ledger WHERE account = ?1 AND reason = 'purchase'", Me));
    }

    [Fact]
    public void A_delivery_that_is_confirmed_late_is_shown_then_and_once()
    {
        const string verify = "/payment/google/verify";
        GoHome(region: "oversea");
        using (Server.Switches.Add(new(verify, Outcome.Hold)))
        {
            Play($"{ToDiamonds}\ntap DiamondCard[2]\ntap LocalCheckoutDialog/payButton");
            Until(() => Asked(verify) == 1);
            StartAgain(region: "oversea");
            Advance(11);
        }

        Play("tap SureButton\nwait gone GetItemDialog\nwait 5");
        Assert.Null(SceneObject.First<App.Panel.GetItemDialog>());
    }

    [Fact]
    public void A_payment_window_that_says_nothing_does_not_block_the_next_purchase()
    {
        GoHome();
        Play($"""
            {ToDiamonds}
            tap DiamondCard[2]
            tap DepositDialog/payButton
            tap silenceButton
            wait gone LocalCheckoutDialog
            wait toast
            tap DepositDialog/payButton
            tap LocalCheckoutDialog/payButton
            tap SureButton
            wait gone DepositDialog
            """);
        Assert.Equal(425, Balance(Currency.Diamond));
    }

    [Fact]
    public void Somebody_may_look_at_another_window_before_they_pay()
    {
        GoHome();
        Play($"{ToDiamonds}\ntap DiamondCard[2]\ntap DepositDialog/payButton\nwait LocalCheckoutDialog");
        Loop.SetFocus(false);
        Loop.SetFocus(true);
        Advance(40);
        Play("tap LocalCheckoutDialog/payButton\ntap SureButton\nwait gone DepositDialog");
        Assert.Equal(425, Account.GetUserDiamondsCount());
    }

    [Fact]
    public void A_purchase_whose_answer_was_lost_is_not_paid_twice_and_can_be_worn()
    {
        GoHome();
        App.Panel.UIPanelManager.Instance.PushPanel(ScreenName.ProductDetailsPanel, 46);
        Play("wait buyButton");
        var thing = Finish(HttpManager.Instance.GetProduct(46)).data!;
        Finish(Account.PurchaseItem(46, thing.price, $"{thing.currencyType}"));
        var left = (Balance(Currency.Coin), Balance(Currency.Diamond));
        Play($"""
            tap buyButton
            tap PopupDialogMessageBox/button1
            wait isOwnButton
            tap exitButton
            tap playerRoleButton
            tap clothesButton
            tap AccessoryButton
            tap hat
            tap text "{thing.name}"
            """);
        Assert.Equal(left, (Balance(Currency.Coin), Balance(Currency.Diamond)));
        Until(() => CharacterManager.Instance.SelfAssetController!.accessoriesAssets
            .Any(part => part.CleanedName == "cn_acc_hat_cap_duck"));
    }

    [Theory]
    [InlineData("/user/rename/card/purchase", ScreenName.ModifyNamePanel, "modifyNameButton",
        "PopupDialog1ButtonsWithIcon/button1",
        "modifyNameCardCount", "1")]
    [InlineData("/user/property/conversion", ScreenName.MainPanel, "buttonAddCoins", "SureButton", "coinText", "2100")]
    [InlineData("/user/body-slot/purchase", ScreenName.RolecardPanel, "addSlotButton", "", "bodySlotAvailable", "3")]
    [InlineData("/user/suit/purchase", ScreenName.CustomizeSuitPanel, "AddSlotButton", "", "CustomizeSuitCountText",
        "6")]
    public void What_is_ordered_again_after_a_lost_link_is_there_and_paid_once(
        string path, string panel, string choose, string confirm, string label, string shown)
    {
        GoHome();
        var isExchange = panel == ScreenName.MainPanel;
        var agree = isExchange ? "convertButton" : "button2";
        if (!isExchange) App.Panel.UIPanelManager.Instance.PushPanel(panel);
        Play($"tap {choose}\nwait {agree}");
        using (Server.Switches.Add(new(path, Outcome.Lose)))
        using (Server.Switches.Add(new("/user/property", Outcome.Drop)))
            Play($"tap {agree}\nwait toast");

        // The exchange is still open.
        Play($"wait gone toast\n{(isExchange ? "" : $"tap {choose}\n")}tap {agree}");
        if (confirm != "") Play($"tap {confirm}");
        Until(() => SceneObject.AllActive().Any(o => o.Name == label && o.Get<TextGraphic>().OrNull()?.Text == shown));

        Assert.Equal(1, Stored("SELECT count(*) FROM ledger WHERE account = ?1 AND change < 0", Me));
        Until(() => (Balance(Currency.Coin), Balance(Currency.Diamond))
            == (Account.GetUserCurrencyCount(CurrencyType.COIN), Account.GetUserDiamondsCount()));
    }

    [Fact]
    public void The_same_order_later_in_the_evening_is_a_new_one()
    {
        GoHome();
        using (Server.Switches.Add(new("/user/property/conversion", Outcome.Lose)))
            Play("tap buttonAddCoins\ntap convertButton\nwait toast\ntap cancelButton\nwait gone ConvertCoinPopup");
        Advance(301);
        Play("tap buttonAddCoins\ntap convertButton\ntap SureButton");
        Assert.Equal((2200, 280), (Balance(Currency.Coin), Balance(Currency.Diamond)));
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void A_purchase_whose_answer_is_lost_shows_what_it_has_brought(int times)
    {
        GoHome();
        App.Panel.UIPanelManager.Instance.PushPanel(ScreenName.ProductDetailsPanel, 46);
        Server.Switches.Add(new("/mall/purchase", Outcome.Lose) { Times = times });
        Play("tap buyButton\ntap SureButton\nwait isOwnButton");
    }

    [Fact]
    public void What_was_spent_on_another_device_is_offered_too()
    {
        GoHome();
        App.Panel.UIPanelManager.Instance.PushPanel(ScreenName.ProductDetailsPanel, 46);
        Play("wait buyButton");
        Give(Currency.Coin, -1990);
        Play("tap buyButton\ntap button2\ntap convertButton\ntap SureButton\ntap buyButton\ntap SureButton\nwait isOwnButton");
    }

    /// <summary>Such as the present for a friend who has used the own code.</summary>
    [Fact]
    public void What_came_meanwhile_shows_as_soon_as_one_is_home_again()
    {
        GoHome();
        Play("tap tabbedNavigator/shop\nwait ShopItemCell");
        Give(Currency.Coin, 80);
        Play("tap tabbedNavigator/home");
        Until(() => Account.GetUserCoinsCount() == 2080);
    }

    [Theory]
    [InlineData("mainland", "/payment/query", "tap DiamondCard[2]\ntap DepositDialog/payButton", Outcome.Drop)]
    [InlineData("mainland", "/payment/query", "tap DiamondCard[2]\ntap DepositDialog/payButton", Outcome.Lose)]
    [InlineData("oversea", "/payment/google/verify", "tap DiamondCard[2]", Outcome.Drop)]
    public void A_payment_that_is_confirmed_after_the_program_has_given_up_comes_into_the_wallet(
        string region, string path, string choose, Outcome outcome)
    {
        GoHome(region: region);
        using (Server.Switches.Add(new(path, outcome)))
            Play($"{ToDiamonds}\n{choose}\ntap LocalCheckoutDialog/payButton\npatience 60\nwait toast");

        Play("patience 60\ntap SureButton\nwait gone GetItemDialog\nwait 40");
        Assert.Null(SceneObject.First<App.Panel.GetItemDialog>());
        Assert.Equal(425, Account.GetUserDiamondsCount());
    }

    /// <summary>The program looks for the late payment just when the user asks for it again.</summary>
    [Fact]
    public void A_late_payment_that_is_found_in_two_ways_is_shown_once()
    {
        const string verify = "/payment/google/verify";
        GoHome(region: "oversea");
        using (Server.Switches.Add(new(verify, Outcome.Drop)))
        {
            Play($"{ToDiamonds}\ntap DiamondCard[2]\ntap LocalCheckoutDialog/payButton\npatience 60\nwait toast");
            var asked = Asked(verify);
            Until(() => Asked(verify) > asked);
            Play("tap DiamondCard[2]\nwait 1");
        }

        Play("tap SureButton\nwait gone GetItemDialog\nwait 20");
        Assert.Null(SceneObject.First<App.Panel.GetItemDialog>());
    }

    [Theory]
    [InlineData("mainland", "/payment/query", "tap DiamondCard[2]\ntap DepositDialog/payButton")]
    [InlineData("oversea", "/payment/google/verify", "tap DiamondCard[2]")]
    public void Who_is_signed_out_during_a_payment_can_sign_in_again_at_once(string region, string path, string choose)
    {
        GoHome(region: region);
        Server.Switches.Add(new(path, Outcome.Drop) { Times = 1 });
        Play($"{ToDiamonds}\n{choose}\ntap LocalCheckoutDialog/payButton\nwait 1");
        Server.Switches.Do("other-device", $"{Me}");
        Play("tap PopupDialogMessageBox/button1\nwait LoginStartPanel\nwait gone DialogLoading");
    }

    /// <summary>Also when nothing at all can be reached, what was being looked at stays.</summary>
    [Theory]
    [InlineData("/mall/purchase")]
    [InlineData("/mall/*")]
    public void A_purchase_that_fails_costs_nothing_and_leaves_the_page(string path)
    {
        GoHome();
        App.Panel.UIPanelManager.Instance.PushPanel(ScreenName.ProductDetailsPanel, 46);
        Play("wait buyButton");
        var coins = Balance(Currency.Coin);
        using (Server.Switches.Add(new(path, Outcome.Drop)))
            Play("tap buyButton\ntap PopupDialogMessageBox/button1\nwait buyButton");
        Assert.Equal(coins, Balance(Currency.Coin));
    }

    [Theory]
    [InlineData("tap tabbedNavigator/shop", "ShopItemCell/leftCard", "ProductDetailsPanel")]
    [InlineData("tap missionButton\ntap signTab\ntap MoonCardLogin", "MoonCardAndMoonBonusCell", "MoonCardDetailPopPanel")]
    [InlineData("tap missionButton\ntap signTab\ntap MoonCardLogin\ntap bonus", "BonusCell", "BonusDetailPopPanel")]
    public void A_page_that_cannot_load_keeps_its_back_button(string go, string cell, string page)
    {
        GoHome();
        Play($"{go}\nwait {cell}");
        using (Server.Switches.Add(new("*", Outcome.Fail)))
            Play($"tap {cell}\nwait {page}/retryButton\ntap {page}/exitButton\nwait gone {page}");
    }

    [Fact]
    public void What_somebody_has_bought_is_not_shown_to_the_next_user()
    {
        GoHome();
        App.Panel.UIPanelManager.Instance.PushPanel(ScreenName.ProductDetailsPanel, 46);
        Play("tap buyButton\nwait SureButton");
        Server.Switches.Do("other-device", $"{Me}");
        Play("tap PopupDialogMessageBox/button1\nwait LoginStartPanel\nwait gone SureButton");
    }

    [Fact]
    public void The_next_day_of_the_calendar_opens_at_midnight()
    {
        GoHome();
        const string take = "tap SureButton\nwait gone GetItemDialog";
        Play($"tap missionButton\ntap signTab\ntap MissionLoginGridCell[1]/cells1\n{take}");
        Server.Switches.ClockOffset += TimeSpan.FromDays(1);
        Play($"""
            tap MissionMainPanel/exitButton
            wait missionCount
            tap missionButton
            tap signTab
            wait MissionLoginGridCell
            wait 1
            picture next-day
            tap MissionLoginGridCell[1]/cells2
            {take}
            """);
    }

    [Fact]
    public void A_press_counts_also_when_the_first_page_comes_before_its_release()
    {
        GoHome();
        Vector2 place;
        using (Server.Switches.Add(new("/mall/items", Outcome.Hold)))
        {
            Play("tap tabbedNavigator/shop\nwait category\nwait waiting");
            place = SceneObject.First<App.DynamicBar>()!.category!.Node.Position.AsVector2();
            Input.Feed(TouchPhase.Began, place);
            Frames();
        }

        Play("wait ShopItemCell");
        Input.Feed(TouchPhase.Ended, place);
        Play("wait ShopCategoryPanel");
    }

    [Fact]
    public void A_part_of_the_mall_opens_with_its_tabs_however_early_it_is_tapped()
    {
        GoHome();
        using (Server.Switches.Add(new("/mall/categories", Outcome.Hold)))
        {
            Play("tap tabbedNavigator/shop\nwait ShopItemCell\ntap topWear\nwait 1");
            Assert.Equal(ScreenName.MainPanel, Panels.GetCurrentPanelName());
        }

        Play("wait ShopPanel\nwait LevelThreeTab[3]");
    }

    [Fact]
    public void The_draw_may_close_while_it_opens()
    {
        GoHome();
        Play("tap tabbedNavigator/shop\nwait ShopGachaEntranceCell[2]\nwait 1");
        using (Server.Switches.Add(new("/gacha*", Outcome.Hold)))
        {
            Play("tap ShopGachaEntranceCell[1]\nwait GachaPanel\nwait 0.5");
            Panels.PopPanel();
            Play("wait gone GachaPanel");
        }

        Play("wait 1\ntap ShopGachaEntranceCell[1]\nwait oneDrawButton");
    }
}
