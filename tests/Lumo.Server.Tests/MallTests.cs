using System.Text.Json.Nodes;
using Lumo.Server.Money;

namespace Lumo.Server.Tests;

public class MallTests : ServerTest
{
    const int SkyDress = 41, Courier = 71, FreeSocks = 44;

    Task<Reply> Buy(User user, int goods, int price, Currency currency) =>
        Post(user, "/mall/purchase", ("mallItemId", goods), ("price", price), ("currencyType", (int)currency));

    async Task<JsonNode> Look(User user, int goods) => (await Post(user, "/mall/", ("mallItemId", goods))).Data;

    async Task<int> Balance(User user, string name) => (int)(await Post(user, "/user/property")).Json[name]!;

    [Fact]
    public async Task A_thing_is_sold_once_at_the_shown_price_and_can_be_worn()
    {
        var user = Person();
        (await Buy(user, SkyDress, 480, Currency.Coin)).Refused("price has just changed");
        (await Buy(user, SkyDress, 380, Currency.Diamond)).Refused("price has just changed");
        var tries = await Task.WhenAll(Enumerable.Range(0, 6).Select(_ => Buy(user, SkyDress, 380, Currency.Coin)));

        var bought = Assert.Single(tries, reply => reply.Code == "0").Data;
        var asset = Assert.Single(bought["payloadList"]!.AsArray())!;
        Assert.Equal((1, "", "asset", "cf_dress_summer_sky"), ((int)bought["currencyType"]!,
            (string?)bought["payloadThumbnailIndex"], (string?)asset["type"], (string?)asset["data"]!["assetName"]));
        tries.First(reply => reply.Code != "0").Refused("yours already");
        Assert.Equal(2000 - 380, await Balance(user, "coin"));
        Assert.Equal((1, 1, 480), ((int)(await Look(user, SkyDress))["isOwn"]!,
            (int)(await Look(user, SkyDress))["isDiscount"]!, (int)(await Look(user, SkyDress))["originalPrice"]!));
        Assert.Contains("cf_dress_summer_sky", (await Post(user, "/list/panel/avatar/AMD",
            ("listName", "assetlist_clothes_dress"), ("bodyType", 1), ("pageSize", 50))).Text);

        (await Buy(user, FreeSocks, 0, Currency.Coin)).Ok();
        (await Buy(user, 10, 480, Currency.Coin)).Ok();
        (await Buy(user, 59, 480, Currency.Coin)).Ok();
        (await Buy(user, 12, 450, Currency.Coin)).Ok();
        (await Buy(user, 1, 320, Currency.Coin)).Refused("more coins", "A0407");
        (await Buy(user, 73, 140, Currency.Diamond)).Refused("price has just changed");
        (await Buy(user, 11, 150, Currency.Diamond)).Ok();
        (await Buy(user, 74, 180, Currency.Diamond)).Refused("more diamonds", "A0411");
        (await Post(user, "/mall/", ("mallItemId", 99))).Refused("No longer on sale", "A0103");
    }

    [Fact]
    public async Task Whatever_the_mall_sells_is_in_the_wardrobe_at_once()
    {
        var (user, backend) = (Person(), Server.Backend);
        backend.Db.Write(sql =>
        {
            backend.Wallets.Book(sql, user.Id, Currency.Coin, 100_000, "test");
            backend.Wallets.Book(sql, user.Id, Currency.Diamond, 100_000, "test");
        });
        foreach (var goods in backend.Mall.Goods.OrderBy(goods => goods.Items.Length))
        {
            var offer = await Look(user, goods.Id);
            if ((int)offer["isOwn"]! == 0)
                (await Buy(user, goods.Id, (int)offer["price"]!, (Currency)(int)offer["currencyType"]!)).Ok();
            foreach (var item in goods.Items)
            {
                Assert.Contains($"\"{item.Male}\"", (await Post(user, "/list/panel/avatar/AMD",
                    ("listName", item.List), ("bodyType", 2), ("pageSize", 100))).Text);
            }
        }
    }

    /// <summary>The server may end between an order and the answer to it.</summary>
    [Theory]
    [InlineData("/user/property/conversion", "consumePropertyType=2&targetPropertyType=1&targetPropertyAmount=100")]
    [InlineData("/user/rename/card/purchase", "")]
    [InlineData("/user/suit/purchase", "price=200&currencyType=1")]
    [InlineData("/mall/purchase", "mallItemId=41&price=380&currencyType=1")]
    [InlineData("/mission/login/get/v2", "loginRewardId=1")]
    public async Task What_is_ordered_again_after_a_restart_is_booked_once(string path, string fields)
    {
        var user = Person();
        Task<Reply> Order() => Send("POST", "api", path, user,
            new StringContent(fields, null, "application/x-www-form-urlencoded"), ("lumo-request", "a"));

        var first = (await Order()).Ok().Text;
        var balances = (await Post(user, "/user/property")).Text;
        await Server.RestartAsync();
        Assert.Equal(first, (await Order()).Ok().Text);
        Assert.Equal(balances, (await Post(user, "/user/property")).Text);
    }

    [Fact]
    public async Task A_set_costs_the_share_of_the_pieces_that_one_lacks()
    {
        var user = Person();
        Assert.Equal((100, 124), ((int)(await Look(user, Courier))["price"]!,
            (int)(await Look(user, Courier))["originalPrice"]!));
        (await Buy(user, 51, 140, Currency.Coin)).Ok();
        (await Buy(user, 50, 160, Currency.Coin)).Ok();

        (await Buy(user, Courier, 100, Currency.Diamond)).Refused("price has just changed");
        var bought = (await Buy(user, Courier, 67, Currency.Diamond)).Data;
        Assert.Equal((4, 300 - 67), (bought["payloadList"]!.AsArray().Count, await Balance(user, "diamond")));
        Assert.Equal(2, (int)(await Post(user, "/body/suit/", ("suitId", 1))).Data["character"]!["status"]!);
    }

    [Fact]
    public async Task Goods_are_found_by_the_names_of_the_groups_in_which_they_stand()
    {
        var user = Person();
        async Task<long[]> Found(string kind, string narrow = "", int page = 1, int size = 500,
            int body = 0) =>
            (await Post(user, "/mall/items", ("pageNo", page), ("pageSize", size), ("bodyType", body),
                ("secondCategory", kind), ("thirdCategory", narrow))).Ids;

        long[] all = [.. await Found(""), .. await Found("", page: 2)];       // a page holds 100 at most
        Assert.Equal([72, 73, 74, 71], all[..4]);
        Assert.Equal(all.Length, all.Distinct().Count());
        Assert.Equal(all[10..20], await Found("", page: 2, size: 10));
        Assert.Empty(await Found("", page: 99, size: 10));

        var seen = new List<long>();
        var groups = (await Post(user, "/mall/categories")).Data.AsArray()
            .SelectMany(wide => wide!["subCategoryList"]!.AsArray()).ToList();
        foreach (var kind in groups)
        {
            var name = (string)kind!["category"]!;
            var narrow = kind["subCategoryList"]!.AsArray();
            Assert.NotEmpty(narrow);
            foreach (var group in narrow.Where(group => (int)group!["type"]! == 0))
            {
                var goods = await Found(name, (string)group!["category"]!);
                Assert.True(goods.Length > 0, $"{name}, {group["category"]} is empty.");
                Assert.StartsWith("https://img.lumo.test/", (string?)group["icon"]);
                seen.AddRange(goods);
            }
        }

        Assert.Equal(all.Order(), seen.Order());
        Assert.Equal(await Found("One-piece"), await Found("连体装"));

        // Those cut for one body, and everything for both.
        const int bomber = 42, robe = 11;
        Assert.Equal([SkyDress, robe], (await Found("", body: 1)).Intersect([SkyDress, robe, bomber]));
        Assert.Equal([robe, bomber], (await Found("", body: 2)).Intersect([SkyDress, robe, bomber]));

        // Buttons of the shop's first page lead to these.
        var names = groups.Select(group => (string)group!["category"]!);
        Assert.Equal(["One-piece", "Tops", "Headwear"], names.Intersect(["One-piece", "Tops", "Headwear"]));
    }
}
