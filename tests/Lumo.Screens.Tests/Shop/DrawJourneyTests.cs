/*
 * Plays the draws in the shop from the entrance to the prizes, with lost answers, a draw that ends
 * while its page is open, and ten draws in a row. Give changes the purse on the server and Balance
 * reads it there, while Account holds what the client believes. Server.Switches loses or holds the
 * answers to /gacha/do and moves the server's clock. The scripts then wait for buttons to appear,
 * which shows that the page has recovered.
 */
using Lumo.App.Data;
using Lumo.App.Gacha;
using Lumo.Server;
using Currency = Lumo.Server.Money.Currency;

namespace Lumo.Client.Tests;

public class DrawJourneyTests : ShopTest
{
    [Theory]
    [InlineData(20)]
    [InlineData(10)]
    public void The_prize_is_shown_also_after_lost_answers_and_another_visit(int coins)
    {
        GoHome();
        // The player starts with 20 coins, so this leaves exactly the given number: 0 are added
        // for 20, and 10 are taken away for 10. With 10 there is enough for one draw only.
        Give(Currency.GachaCoin, coins - 20);
        // Three answers are lost, after which the app gives up with a toast. The draw on the
        // second visit must show the prize without costing another 10 coins.
        Server.Switches.Add(new("/gacha/do", Outcome.Lose) { Times = 3 });
        Play("""
            tap tabbedNavigator/shop
            wait ShopGachaEntranceCell[2]
            wait 1
            tap ShopGachaEntranceCell[1]
            tap oneDrawButton
            wait toast
            tap GachaPanel/exitButton
            tap ShopGachaEntranceCell[1]
            tap oneDrawButton
            tap skipButton
            wait 0.5
            tap skipButton
            wait gone skipButton
            wait oneDrawButton
            """);
        // Compares the server's purse with the client's: one draw is paid for, in both.
        Assert.Equal((coins - 10, coins - 10),
            (Balance(Currency.GachaCoin), Account.GetUserCurrencyCount(CurrencyType.GACHACOIN)));
    }

    /// <summary>By a clock that is ahead of the server's, too.</summary>
    [Fact]
    public void A_page_that_stays_open_goes_on_with_the_next_draw()
    {
        GoHome();
        Give(Currency.GachaCoin, 10);
        Play("tap tabbedNavigator/shop\nwait ShopGachaEntranceCell[2]\nwait 1\ntap ShopGachaEntranceCell[1]\nwait oneDrawButton");
        var end = GachaSystem.Instance.CurrentPoolData!.deadline;
        // Moves the clock by the time left less ten seconds, so the draw ends in ten. With an hour
        // left it would move by 59 minutes and 50 seconds.
        Server.Switches.ClockOffset += TimeSpan.FromMilliseconds(end - Server.Backend.Now) - TimeSpan.FromSeconds(10);
        // The client has to learn the new time, or its countdown would still run by the old one.
        Finish(ServerMetaData.GetServerTime(retry: false));
        // Twelve seconds are more than the ten left, so the page reaches the end. The server's
        // clock then goes ten seconds further, and the next draw shows itself by a later deadline.
        Play("wait 12");
        Server.Switches.ClockOffset += TimeSpan.FromSeconds(10);
        Until(() => GachaSystem.Instance.CurrentPoolData!.deadline > end);
        Play("wait oneDrawButton\ntap oneDrawButton\nwait skipButton");
    }

    [Theory]
    [InlineData("en")]
    [InlineData("zh")]
    public void Ten_draws_fill_the_wardrobe(string language)
    {
        GoHome(language);
        Play($"""
            tap tabbedNavigator/shop
            wait ShopGachaEntranceCell[2]
            wait 1
            tap ShopGachaEntranceCell[1]
            wait oneDrawButton
            wait videoDisplay
            wait 1
            picture draw-{language}
            tap tenDrawButton
            wait toast
            wait 0.3
            picture draw-short-{language}
            tap addCurrencyButton
            wait ConvertCoinPopup
            wait 0.3
            picture draw-convert-{language}
            tap cancelButton
            wait gone ConvertCoinPopup
            """);
        // The 20 coins were too few for ten draws. With 90 more there are 110, and 20 are left at
        // the end, so ten draws cost 90 and not ten times the single price of 10.
        Give(Currency.GachaCoin, 90);
        // The coins were given on the server, so the client must ask for its balance before it
        // lets the button through.
        Finish(Account.RefreshConsumablesCoinDiamond());
        // The back key is pressed while the answer is still held. It must not break off a draw
        // that is under way, and the prize has to follow once the answer is let go.
        using (Server.Switches.Add(new("/gacha/do", Outcome.Hold)))
            Play("tap tenDrawButton\nwait Gacha_ActionPanel\nwait 0.5\nkey back\nwait 0.5");
        Play($"wait skipButton\nwait 2\npicture prize-{language}");

        // The back key shows the next prize too.
        for (var i = 0; i < 10; i++) Play($"{(i % 2 == 0 ? "tap skipButton" : "key back")}\nwait 0.5");
        Play($"""
            wait clickBg
            wait 1
            picture prizes-{language}
            tap 540 300
            wait gone Gacha_ActionRewardAllPanel
            tap detailButton
            wait GachaRewardDetailItem
            wait 1.5
            picture draw-all-{language}
            tap infoButton
            wait WebViewPanel
            wait 1.5
            picture draw-rules-{language}
            tap exitButton
            wait Gacha_RewardDetailPanel
            tap exitButton
            wait oneDrawButton
            tap exitButton
            wait ShopGachaEntranceCell
            """);
        Assert.Equal(20, Balance(Currency.GachaCoin));
        // Ten draws may leave fewer than ten new rows, so only the range is fixed.
        Assert.InRange(Stored("SELECT count(*) FROM owned_asset WHERE account = ?1 AND source = 'draw'", Me), 1, 10);
    }
}
