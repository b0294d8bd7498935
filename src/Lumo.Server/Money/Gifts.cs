using Lumo.Server.Avatars;
using Lumo.Server.Data;

namespace Lumo.Server.Money;

/// <summary>Hands out whatever is bought, drawn or earned, and describes it for the dialog that shows it.</summary>
internal sealed class Gifts(Backend backend)
{
    /// <summary>The positions of a payload that the dialog shows: all.</summary>
    public const string All = "";

    /// <param name="reason">For the ledger and the wardrobe.</param>
    public void Hand(Sql sql, long account, Gift gift, string reason)
    {
        foreach (var item in gift.Items) backend.Belongings.Grant(sql, account, item, reason);
        if (gift.Coin > 0) backend.Wallets.Book(sql, account, Currency.Coin, gift.Coin, reason);
        if (gift.Diamond > 0) backend.Wallets.Book(sql, account, Currency.Diamond, gift.Diamond, reason);
    }

    public List<Grant> Payload(Gift gift, Collector collector)
    {
        List<Grant> grants =
        [
            .. gift.Items.Select(backend.Wardrobe.Find).OfType<Catalogue.Wearable>().Select(item =>
                new Grant("asset", backend.Showcase.Asset(item, collector.Body, collector.Language))),
        ];
        if (gift.Coin > 0) grants.Add(new("coin", new { amount = gift.Coin }));
        if (gift.Diamond > 0) grants.Add(new("diamond", new { amount = gift.Diamond }));
        return grants;
    }
}

/// <summary>An entry of what the client calls a payload list.</summary>
internal sealed record Grant(string Type, object Data);
