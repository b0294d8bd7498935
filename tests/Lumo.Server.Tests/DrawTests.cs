/*
 * Plays the lucky draw over HTTP as a client does: Pay books gacha coins straight into a wallet,
 * Order fetches an order and Draw spends coins on it. An order can be used for many draws, but
 * only by its owner and until the deadline of the pool. The last test leaves HTTP aside at first
 * and draws from the pool objects themselves, to compare the rarities with the stated chances.
 */
using System.Text.Json.Nodes;
using Lumo.Server.Catalogue;
using Lumo.Server.Money;

namespace Lumo.Server.Tests;

public class DrawTests : ServerTest
{
    async Task<int> Balance(User user, string name) => (int)(await Post(user, "/user/property")).Json[name]!;

    async Task<string> Order(User user) => (await Post(user, "/gacha/")).Data.ToString();

    Task<Reply> Draw(User user, string order, int way) =>
        Post(user, "/gacha/do", ("gachaPoolId", 2), ("gachaTypeId", way), ("gachaOrderId", order));

    void Pay(User user, Currency currency, int amount) =>
        Server.Backend.Db.Write(sql => Server.Backend.Wallets.Book(sql, user.Id, currency, amount, "test"));

    [Fact]
    public async Task Tens_of_draws_complete_the_pool_pay_doubles_and_keep_the_promise()
    {
        var user = Person();
        // Thirty tens at 90 coins use up just these 2700, so the 20 left at the end are what a new
        // person starts with.
        Pay(user, Currency.GachaCoin, 30 * 90);
        var (order, coins, owned, suits) = (await Order(user), 0, new HashSet<long>(), new List<string>());
        for (var ten = 1; ten <= 30; ten++)
        {
            var prizes = (await Draw(user, order, 2)).Data.AsArray().OfType<JsonNode>().ToList();
            Assert.Equal(10, prizes.Count);
            foreach (var (prize, item) in prizes.Select(prize => (prize["gachaItem"]!, prize["gachaItem"]!["itemVo"]!)))
            {
                var isNew = owned.Add((long)item["id"]!);
                int[] pay = [20, 40, 80, 150, 300];
                // A double pays by its rarity, so one of rarity 3 gives pay[2] = 80 coins, while a
                // new thing gives 0.
                Assert.Equal((!isNew, 1, isNew ? 0 : pay[(int)item["rarity"]! - 1]),
                    ((bool)item["isOwn"]!, (int)prize["currencyType"]!, (int)prize["currencyValue"]!));
                coins += (int)prize["currencyValue"]!;
            }

            // While the pool is incomplete, the last of ten prizes must be new. The set already
            // holds this ten, so the ten that completes the pool is exempt.
            Assert.True(owned.Count == 30 || !(bool)prizes[^1]["gachaItem"]!["itemVo"]!["isOwn"]!);
            suits.AddRange(prizes.Select(prize => prize["bodySuit"]!).Where(suit => (int)suit["status"]! == 2)
                .Select(suit => (string)suit["displayName"]!));
        }

        Assert.Equal((30, 3, 3), (owned.Count, suits.Count, suits.Distinct().Count()));
        Assert.Equal((2000 + coins, 20), (await Balance(user, "coin"), await Balance(user, "gachaCoin")));
        var overview = (await Post(user, "/gacha/pool/reward/details", ("gachaPoolId", 2))).Data;
        Assert.All(overview["gachaRewardDetailList"]!.AsArray(), entry =>
            Assert.All(entry!["itemList"]!.AsArray(), item => Assert.True((bool)item!["isOwn"]!)));
    }

    [Fact]
    public async Task A_draw_needs_its_price_and_an_order_of_the_time_that_still_runs()
    {
        var (user, other) = (Person(), Person());
        var pool = (await Post(user, "/gacha/pool", ("gachaPoolId", 2))).Data;
        Assert.Equal("10 90", string.Join(' ', pool["gachaTypeList"]!.AsArray().Select(way => way!["currencyValue"])));
        // The 20 coins of a new person are too few for ten prizes at 90, but pay for two single
        // draws at 10, one before and one after the deadline. The balance of 0 at the end shows
        // that refusals cost nothing.
        var order = await Order(user);
        (await Draw(user, order, 2)).Refused("more of these", "A0414");
        (await Draw(other, order, 1)).Refused("renewed");
        (await Draw(user, order, 3)).Refused("add up");
        (await Draw(user, order, 1)).Ok();

        Pass(TimeSpan.FromMilliseconds((long)pool["deadline"]! - Server.Backend.Now + 1));
        (await Draw(user, order, 1)).Refused("renewed");
        (await Draw(user, await Order(user), 1)).Ok();
        Assert.Equal(0, await Balance(user, "gachaCoin"));
        Assert.True((long)(await Post(user, "/gacha/pool", ("gachaPoolId", 2))).Data["deadline"]! > Server.Backend.Now);
    }

    [Fact]
    public async Task Things_come_as_often_as_the_rules_page_says()
    {
        const int draws = 200_000;
        foreach (var pool in Server.Backend.LuckyDraw.Pools)
        {
            var drawn = Enumerable.Range(0, draws).CountBy(_ => pool.Draw(1, _ => false).Rarity).ToDictionary();
            // Scales the count to the unit of the chances, parts of DrawPool.Whole. A rarity that
            // never came up has no key and throws.
            Assert.All(pool.Chances, chance =>
                Assert.Equal(chance.Value, (double)drawn[chance.Key] * DrawPool.Whole / draws, tolerance: 8));
        }

        var page = (await Send("GET", "www", "/gacha/rules/2")).Text;
        // Three things share the 2.5 %, which leaves 2.5 / 3 = 0.83 % for each.
        Assert.Contains("<td>★★★★★</td><td>3</td><td>2.5 %</td><td>0.83 %</td>", page);
        Assert.Contains("★★ 40", page);
        Assert.Equal(404, (await Send("GET", "www", "/gacha/rules/3")).Status);
    }
}
