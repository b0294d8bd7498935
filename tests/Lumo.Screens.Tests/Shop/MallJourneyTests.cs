using Lumo.App;
using Lumo.App.Panel;
using Lumo.Server.Money;

namespace Lumo.Client.Tests;

public class MallJourneyTests : ShopTest
{
    [Theory]
    [InlineData("en")]
    [InlineData("zh")]
    public void A_thing_is_bought_and_is_owned_wherever_it_shows(string language)
    {
        GoHome(language);
        Play($"""
            tap tabbedNavigator/shop
            wait ShopItemCell
            wait 1.5
            picture shop-{language}
            drag 540 1200 by 0 900 in 0.3
            wait 1
            picture shop-down-{language}
            tap ShopItemCell[1]/leftCard
            wait buyButton
            wait 1
            picture thing-{language}
            drag 540 1500 by -600 0 in 0.2
            wait 1
            picture thing-worn-{language}
            tap buyButton
            wait SureButton
            wait 0.5
            picture bought-{language}
            tap SureButton
            wait isOwnButton
            wait 0.5
            picture owned-{language}
            tap exitButton
            wait ShopItemCell
            wait 0.5
            picture shop-owned-{language}
            """);
        Assert.Equal(160, Balance(Currency.Diamond));
    }

    [Theory]
    [InlineData("en")]
    [InlineData("zh")]
    public void Too_few_coins_lead_to_the_exchange(string language)
    {
        GoHome(language);
        Give(Currency.Coin, -1990);
        Finish(Account.RefreshConsumablesCoinDiamond());
        UIPanelManager.Instance.PushPanel(ScreenName.ProductDetailsPanel, 46);
        Play($"""
            tap buyButton
            wait PopupDialog2Buttons
            wait 0.5
            picture short-{language}
            tap button2
            wait ConvertCoinPopup
            wait 0.5
            picture convert-{language}
            key back
            wait gone ConvertCoinPopup
            wait buyButton
            tap buyButton
            tap button2
            tap convertButton
            wait SureButton
            wait 0.5
            picture converted-{language}
            tap SureButton
            tap buyButton
            tap SureButton
            wait isOwnButton
            tap exitButton
            wait missionButton
            """);
    }

    [Theory]
    [InlineData("en")]
    [InlineData("zh")]
    public void The_mall_is_browsed_by_its_parts(string language)
    {
        GoHome(language);
        Play($"""
            tap tabbedNavigator/shop
            wait ShopItemCell
            wait 1.5
            tap category
            wait LevelTwoContainer
            wait 1
            picture parts-{language}
            tap LevelTwoTab[4]
            wait 1
            picture parts-4-{language}
            tap LevelTwoContainer[1]/allButton
            wait ShopPanel
            wait ShopItemCell
            wait 1
            picture part-{language}
            tap LevelThreeTab[3]
            wait 1.5
            picture part-kind-{language}
            tap female
            wait 1.5
            tap LevelThreeTab[1]
            wait 1.5
            picture part-female-{language}
            key back
            wait ShopCategoryPanel
            tap LevelThreeCategoryContainer[2]
            wait ShopPanel
            wait 1.5
            picture kind-{language}
            tap exitButton
            wait ShopCategoryPanel
            tap exitButton
            wait ShopItemCell
            tap onePiece
            wait ShopPanel
            wait ShopItemCell
            wait 1
            picture preset-{language}
            tap ShopItemCell[1]/leftCard
            tap ProductDetailsPanel/exitButton
            wait gone ProductDetailsPanel
            """);
        var page = Assert.IsType<ShopPanel>(UIPanelManager.Instance.currentPanel);
        Assert.Equal(language == "en" ? "One-piece" : "连体装", page.panelTitle.Text);
        Play("""
            key back
            wait shopPanel
            """);
    }

    [Fact]
    public void The_bar_of_a_part_gives_way_to_its_list_but_leaves_the_way_back_free()
    {
        GoHome();
        Play("""
            tap tabbedNavigator/shop
            wait ShopItemCell
            tap topWear
            wait ShopPanel
            wait ShopItemCell[2]
            drag ShopItemCell by 0 600 in 0.15 fling
            wait gone ShopPanel/female
            tap ShopPanel/exitButton
            wait gone ShopPanel
            """);
    }

    [Fact]
    public void The_pictures_of_a_thing_are_turned_however_quick_the_swipe()
    {
        GoHome();
        UIPanelManager.Instance.PushPanel(ScreenName.ProductDetailsPanel, 71);
        Play("wait buyButton\nwait 1");
        var pictures = SceneObject.First<IDrag>()!.bannerViewPort;

        Play("drag 900 1300 by -600 0 in 0\nwait 1.5");
        Assert.Equal(0.5f, pictures.Normalized.X);

        // Between two frames
        Input.Feed(TouchPhase.Began, new(900, 1300));
        Frames();
        Input.Feed(TouchPhase.Ended, new(300, 1300));
        Play("wait 1.5");
        Assert.Equal(1, pictures.Normalized.X);
    }
}
