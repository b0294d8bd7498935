using System.Text.Json.Nodes;

namespace Lumo.Server.Tests;

public class PaymentTests : ServerTest
{
    const string Diamonds = "com.orvin.kuvo.diamondtier1", Welcome = "com.orvin.kuvo.gift_1",
        Card = "com.orvin.kuvo.card_month", CardTea = "com.orvin.kuvo.card_gift_1";

    static readonly (string, string) Local = ("lumo-local", "1");

    async Task<int> Balance(User user, string name) => (int)(await Post(user, "/user/property")).Json[name]!;

    Task<Reply> Create(User user, string product, int channel = 0) =>
        Post(user, "/payment/create", ("paymentType", channel), ("cashProductId", product));

    Task<Reply> Settle(JsonNode order, string outcome) => Send("POST", "api", "/local/checkout/settle", null,
        Form(("order", order["paymentOrder"]!), ("outcome", outcome)), Local);

    async Task<JsonNode> Ask(User user, JsonNode order) =>
        (await Post(user, "/payment/query", ("cashOrderId", order["cashOrderId"]!))).Data;

    async Task Pay(User user, string product) => (await Settle((await Create(user, product)).Data, "paid")).Ok();

    async Task<JsonNode> Detail(User user, string product) =>
        (await Post(user, "/cash/product/detail", ("productId", product))).Data;

    [Fact]
    public async Task What_is_paid_is_delivered_once_and_told_after_a_restart()
    {
        var user = Person();
        var order = (await Create(user, Diamonds, 1)).Data;
        foreach (var (region, price) in new[] { ("20000", "0.99"), ("10000", "6.00") })
        {
            var window = await Send("GET", "api", $"/local/checkout?order={order["paymentOrder"]}", null, null, Local,
                ("lumo-app-channel", region), ("lumo-language", "en"));
            Assert.Equal($$"""{"product":"60 diamonds","price":"{{price}}","channel":"wechat"}""", window.Text);
        }

        Assert.Equal(0, (int)(await Ask(user, order))["status"]!);

        await Task.WhenAll(Enumerable.Range(0, 4).Select(_ => Settle(order, "paid")));
        await Settle(order, "failed");
        await Server.RestartAsync();
        var unread = (await Post(user, "/cash/order/unread")).Data;
        Assert.Equal((1, Diamonds, """[{"type":"diamond","data":{"amount":60}}]"""), ((int)unread["status"]!,
            (string?)unread["productId"], unread["payloadList"]!.ToJsonString()));
        Assert.Equal("""{"status":0}""", (await Post(user, "/cash/order/unread")).Data.ToJsonString());
        Assert.Equal(unread.ToJsonString(), (await Ask(user, order)).ToJsonString());
        Assert.Equal(360, await Balance(user, "diamond"));
    }

    [Fact]
    public async Task An_order_that_failed_or_is_somebody_elses_brings_nothing()
    {
        var (user, thief) = (Person(), Person());
        var order = (await Create(user, Diamonds)).Data;
        await Settle(order, "failed");
        await Settle(order, "paid");
        Assert.Equal((2, 0), ((int)(await Ask(user, order))["status"]!,
            (int)(await Post(user, "/cash/order/unread")).Data["status"]!));
        (await Post(thief, "/payment/query", ("cashOrderId", order["cashOrderId"]!))).Refused("find this purchase");
        (await Create(user, "gold")).Refused("on sale", "A0904");
        (await Create(user, Diamonds, 2)).Refused("way of paying");
        (await Post(user, "/payment/apple/verify")).Refused("way of paying");
        (await Post(user, "/cash/product/detail", ("productId", "gold"))).Refused("available", "A1011");
        Assert.Equal(403, (await Post(user, "/local/checkout/settle", ("order", order["paymentOrder"]!))).Status);
        Assert.Equal(300, await Balance(user, "diamond"));
    }

    [Fact]
    public async Task A_pack_is_sold_as_often_as_it_says_and_what_one_has_comes_as_coins()
    {
        var user = Person();
        (await Post(user, "/mall/purchase", ("mallItemId", 46), ("price", 220), ("currencyType", 1))).Ok();
        Assert.False((bool)(await Detail(user, Welcome))["itemList"]![0]!["firstGet"]!);
        var (first, second) = ((await Create(user, Welcome)).Data, (await Create(user, Welcome)).Data);
        (await Settle(first, "paid")).Ok();
        (await Settle(second, "paid")).Refused("as often as you can");
        (await Create(user, Welcome)).Refused("as often as you can");

        Assert.Equal((0, "0 left"), ((int)(await Detail(user, Welcome))["periodBuyLimit"]!,
            (string?)(await Detail(user, Welcome))["bottomDesc"]));
        Assert.Equal((2000 - 220 + 600 + 40, 360), (await Balance(user, "coin"), await Balance(user, "diamond")));
    }

    [Fact]
    public async Task A_card_opens_its_packs_and_pays_on_thirty_days()
    {
        var user = Person();
        (await Create(user, CardTea)).Refused("monthly card");
        Assert.Equal((0, ""), ((int)(await Detail(user, Card))["activeStatus"]!,
            (string?)(await Detail(user, Card))["topDesc"]));
        await Pay(user, Card);
        await Pay(user, CardTea);
        Assert.Equal((1, "30", "Days left: 30"), ((int)(await Detail(user, Card))["activeStatus"]!,
            (string?)(await Detail(user, Card))["topValue"], (string?)(await Detail(user, Card))["topDesc"]));
        Assert.Equal(300 + 300 + 10 + 80, await Balance(user, "diamond"));

        for (var day = 1; day < 33; day++)
        {
            Pass(TimeSpan.FromDays(1));
            var paid = (int)(await Post(user, "/cash/product/sign/privilege")).Data["paidToday"]!;
            Assert.Equal((day < 30 ? 10 : 0, 690 + 10 * Math.Min(day, 29)), (paid, await Balance(user, "diamond")));
        }

        Switches.SignIn("13800000001");
        user = Person();
        for (var months = 0; months < 13; months++) await Pay(user, Card);
        Assert.Equal("390", (string?)(await Detail(user, Card))["topValue"]);
        (await Create(user, Card)).Refused("whole year");
    }

    [Fact]
    public async Task A_purchase_of_the_store_is_taken_once_by_the_account_that_made_it()
    {
        var (user, other) = (Person(), Person());
        async Task<string> Buy(string outcome) => (await Send("POST", "api", "/local/checkout/google", user,
            Form(("productId", Diamonds), ("outcome", outcome)), Local)).Ok().Text;
        async Task<int> Verify(User who, string token) => (int)(await Post(who, "/payment/google/verify",
            ("appPackageName", "lumo"), ("productId", Diamonds), ("token", token))).Data["status"]!;

        var (paid, failed) = (await Buy("paid"), await Buy("failed"));
        Assert.Equal(-1, await Verify(other, paid));
        Assert.Equal((1, 1), (await Verify(user, paid), await Verify(user, paid)));
        Assert.Equal((2, 2), (await Verify(user, failed), await Verify(user, "unknown")));
        Assert.Equal((360, 300), (await Balance(user, "diamond"), await Balance(other, "diamond")));
        Assert.Equal(0, (int)(await Post(user, "/cash/order/unread")).Data["status"]!);
    }
}
