using Lumo.Server.Catalogue;
using Lumo.Server.Data;
using Lumo.Server.Http;
using Lumo.Server.Money;

namespace Lumo.Server.Avatars;

/// <summary>Sells places for further avatars, each dearer than the one before.</summary>
internal sealed class BodySlotRoutes(Backend backend) : IArea
{
    const string Reason = "body slot";

    readonly int[] _prices = backend.Prices.BodySlots.Diamond;

    string Picture => backend.Picture("body_slot.png");

    public void Map(RouteTable routes)
    {
        routes.Get("/user/body-slot/", Offer);
        routes.Post("/user/body-slot/purchase", Buy);
    }

    object Offer(Call call)
    {
        var bought = backend.Db.Read(sql => Bought(sql, call.Me));
        var price = _prices[Math.Min(bought, _prices.Length - 1)];
        return new
        {
            productDTO = new
            {
                id = 0,
                applyGender = 0,
                name = call.Say("slots"),
                currencyType = Currency.Diamond,
                price,
                originalPrice = price,
                isDiscount = 0,
                coverPicture = Picture,
                coverVideo = "",
                isOwn = 0,
            },
            currencyType = Currency.Diamond,
            price,
            totalPurchaseCount = _prices.Length,
            remainPurchaseCount = Math.Max(0, _prices.Length - bought),
        };
    }

    object Buy(Call call) => call.Once(sql =>
    {
        var bought = Bought(sql, call.Me);
        Refusal.Unless(bought < _prices.Length, "bodySlotsMost");
        var price = new Price(Diamond: _prices[bought]);
        price.Confirm(call);
        backend.Wallets.Book(sql, call.Me, price.Currency, -price.Amount, Reason);
        sql.Run("UPDATE account SET body_slots = body_slots + 1 WHERE id = ?1", call.Me);
        return new
        {
            currencyType = price.Currency,
            propertyAmount = Wallets.Balance(sql, call.Me, price.Currency),
            bodySlotCount = BodyRoutes.Slots(sql, call.Me),
            displayName = call.Say("bodySlot"),
            type = Picture,
        };
    });

    static int Bought(Sql sql, long account) =>
        (int)sql.Number("SELECT count(*) FROM ledger WHERE account = ?1 AND reason = ?2", account, Reason);
}
