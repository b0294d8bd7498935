using Lumo.Server.Http;

namespace Lumo.Server.Money;

/// <summary>Balances, and diamonds turned into the other currencies.</summary>
internal sealed class WalletRoutes(Backend backend) : IArea
{
    static readonly Currency[] Targets = [Currency.Coin, Currency.Leaf, Currency.GachaCoin];

    public void Map(RouteTable routes)
    {
        routes.Post("/user/property", Balances);
        routes.Get("/meta/exchange-rate", _ =>
            Targets.Zip(backend.Options.Rates, (to, rate) => new { from = Currency.Diamond, to, rate }));
        routes.Get("/user/property/conversion/rate", call => Rate(call));
        routes.Post("/user/property/conversion", Convert);
    }

    object Balances(Call call) => backend.Db.Read(sql => new
    {
        id = call.Me,
        userId = call.Me,
        coin = Wallets.Balance(sql, call.Me, Currency.Coin),
        diamond = Wallets.Balance(sql, call.Me, Currency.Diamond),
        leaf = Wallets.Balance(sql, call.Me, Currency.Leaf),
        gachaCoin = Wallets.Balance(sql, call.Me, Currency.GachaCoin),
    });

    int Rate(Call call)
    {
        var target = Array.IndexOf(Targets, call.Choice<Currency>("targetPropertyType"));
        Refusal.Unless(call.Choice<Currency>("consumePropertyType") == Currency.Diamond && target >= 0);
        return backend.Options.Rates[target];
    }

    object Convert(Call call)
    {
        var amount = call.Number("targetPropertyAmount", 1, int.MaxValue);
        var (cost, rest) = Math.DivRem(amount, Rate(call));
        Refusal.Unless(rest == 0, "convertAmount");
        return call.Once(sql =>
        {
            backend.Wallets.Book(sql, call.Me, Currency.Diamond, -cost, "conversion");
            backend.Wallets.Book(sql, call.Me, call.Choice<Currency>("targetPropertyType"), amount, "conversion");
            return call.Say("converted");
        });
    }
}
