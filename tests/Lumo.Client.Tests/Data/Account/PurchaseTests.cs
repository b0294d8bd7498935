/*
 * Checks what a purchase does to local balances, owned items and the list shown to the user.
 * Receipts are mostly canned answers given in place of the server's own, so the server's balance
 * stays at 2000 coins and local additions stand out. Further tests cover a receipt that arrives
 * after the user has changed, and a failed refresh of the rename card.
 */
using Lumo.Server;
using Microsoft.AspNetCore.Http;

namespace Lumo.Client.Tests;

public class PurchaseTests : AccountTest
{
    /// <summary>
    /// Index "2,0" picks the coins and the hat, which are shown in payload order, hat first. The
    /// diamonds aren't shown but are still credited.
    /// </summary>
    const string Goods = """
        "payloadThumbnailIndex":"2,0","payloadList":[
            {"type":"asset","data":{"assetName":"Hat","displayName":"Straw hat","thumbnail":"hat.png"}},
            {"type":"diamond","data":{"amount":7}}, {"type":"coin","data":{"amount":50}}]
        """;

    public PurchaseTests() => SignIn();

    static string Receipt(string members) => $$$"""{"code":"0","desc":"","data":{ {{{members}}} }}""";

    [Fact]
    public void A_purchase_adds_all_it_gave_and_shows_the_listed_entries()
    {
        Fault("/mall/purchase", Outcome.Body, Receipt($"\"currencyType\":1,{Goods}"));

        var bought = Finish(Data.PurchaseItem(12, 100, "1"));

        Assert.Equal(0, bought.result);
        Assert.Equal([("hat.png", 1), ("coin", 50)], bought.items!.Select(item => (item.icon, item.count)));
        // 2000 + 50 coins and 300 + 7 diamonds: the price isn't taken off locally, and the refresh
        // below replaces the sums with the server's. Ownership ignores case.
        Assert.Equal((2050, 307, true),
            (Data.GetUserCoinsCount(), Data.GetUserDiamondsCount(), Data.IsUserOwned("hAT")));
        Assert.True(Finish(Data.RefreshConsumablesCoinDiamond()));
        Assert.Equal(2000, Data.GetUserCoinsCount());
    }

    /// <summary>
    /// Known refusals have their own results, 2 and 4. Other failures give 3, with a message when
    /// the request failed and without one when the receipt lacks a currency type or has an object
    /// for a list. An empty list is a success without items.
    /// </summary>
    [Fact]
    public void A_failed_purchase_says_why_and_adds_nothing()
    {
        (Outcome Outcome, string Value, int Result, bool HasMessage)[] cases =
        [
            (Outcome.Code, "A0407", 2, false), (Outcome.Code, "A0411", 4, false), (Outcome.Code, "A0100", 3, true),
            (Outcome.Drop, "", 3, true), (Outcome.Body, Receipt(Goods), 3, false),
            (Outcome.Body, Receipt("""  "currencyType":1,"payloadThumbnailIndex":"","payloadList":{}  """), 3, false),
            (Outcome.Body, Receipt("""  "currencyType":1,"payloadThumbnailIndex":"","payloadList":[]  """), 0, false),
        ];
        // A negative id is refused before any request is sent.
        Assert.Equal((3, 0), (Finish(Data.PurchaseItem(-1, 1, "1")).result, Requests("/mall/purchase")));

        foreach (var (outcome, value, result, hasMessage) in cases)
        {
            using var fault = Fault("/mall/purchase", outcome, value);
            var tried = Finish(Data.PurchaseItem(12, 100, "1"));
            Assert.Equal((value, result, hasMessage, null), (value, tried.result, tried.msg != null, tried.items));
        }

        Assert.Equal((2000, false), (Data.GetUserCoinsCount(), Data.IsUserOwned("Hat")));
    }

    [Fact]
    public void The_next_user_does_not_get_a_late_purchase()
    {
        Server.Switches.Map("POST", "/mall/purchase", http =>
            http.Response.WriteAsync(Receipt($"\"currencyType\":1,{Goods}")));
        // The receipt is held back until Ben has signed in. It belongs to Ada, so her goods must
        // not reach his account.
        var waiting = Hold("/mall/purchase", () => Data.PurchaseItem(12, 100, "1"), out var purchase);
        Finish(Data.Logout());
        Assert.True(Finish(Data.Login(Ben, AskForCode(Ben))).success);

        waiting.Dispose();
        Finish(purchase);

        Assert.Equal((2000, false), (Data.GetUserCoinsCount(), Data.IsUserOwned("Hat")));
    }

    [Fact]
    public void A_failed_rename_card_refresh_keeps_the_former_one()
    {
        Assert.True(Finish(Data.RefreshRenameCardInfo()));
        var held = Data.GetUserRenameCardInfo()!;
        Assert.True(held.price > 0);

        Fault("/user/rename/card/info", Outcome.Fail);
        Assert.False(Finish(Data.RefreshRenameCardInfo()));
        Assert.Same(held, Data.GetUserRenameCardInfo());
    }
}
