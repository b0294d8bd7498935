using System.Text.Json;
using Lumo.Server.Avatars;
using Lumo.Server.Catalogue;
using Lumo.Server.Data;
using Lumo.Server.Http;
using Lumo.Server.People;

namespace Lumo.Server.Money;

internal enum Channel { Alipay, Wechat, Google }

internal enum OrderState { Open, Delivered, Failed }

/// <param name="Gift">What was delivered.</param>
internal sealed record Order(long Id, long Account, Channel Channel, string Product, OrderState State, Gift? Gift);

/// <summary>
/// Purchases for pretend money. Paying and delivering are one transaction, so nobody pays for nothing, whenever the
/// program ends.
/// </summary>
internal sealed class Orders
{
    const int MostCardDays = 365;

    /// <summary>Of one account, all unpaid.</summary>
    const int MostOpen = 1000;

    const string Reason = "purchase", CardReason = "card";

    readonly Backend _backend;
    readonly CashProducts _products;

    public Orders(Backend backend)
    {
        (_backend, _products) = (backend, backend.Products);
        backend.Deeds.Done += (sql, deed, account, _) =>
        {
            if (deed == Deed.SignIn) PayCardHolder(sql, account);
        };
    }

    string DayMark => $"{_backend.Today}";

    /// <summary>The token proves the purchase to whoever plays the payment service.</summary>
    public (long Id, string Token) Create(Sql sql, long account, CashProduct product, Channel channel)
    {
        Admit(sql, account, product);
        sql.Run("""
            DELETE FROM cash_order WHERE id = (
                SELECT id FROM cash_order WHERE account = ?1 AND state = 0 ORDER BY id DESC LIMIT 1 OFFSET ?2)
            """, account, MostOpen);
        var token = Secret.New();
        return (sql.Insert("""
            INSERT INTO cash_order (account, channel, product, token_hash, state, settled, shown)
            VALUES (?1, ?2, ?3, ?4, 0, 0, 0)
            """, account, (int)channel, product.Id, Secret.Hash(token)), token);
    }

    /// <summary>The first outcome holds, however often it is told.</summary>
    public void Settle(Sql sql, Order order, bool isPaid)
    {
        if (order.State != OrderState.Open) return;

        var gift = isPaid ? Deliver(sql, order) : null;
        sql.Run("UPDATE cash_order SET state = ?2, gift = ?3, settled = ?4 WHERE id = ?1", order.Id,
            (int)(isPaid ? OrderState.Delivered : OrderState.Failed), JsonSerializer.Serialize(gift), _backend.Now);
    }

    /// <summary>
    /// Who has been told of a delivered order is not told again after the next start. False when that was noted before.
    /// </summary>
    public static bool NoteShown(Sql sql, Order order, bool isShown) =>
        sql.Run("UPDATE cash_order SET shown = ?2 WHERE id = ?1 AND shown != ?2", order.Id, isShown) > 0;

    public static Order? Find(Sql sql, long account, long id) => Find(sql, "account = ?1 AND id = ?2", account, id);

    public static Order? Find(Sql sql, string token) => Find(sql, "token_hash = ?1", Secret.Hash(token));

    /// <summary>The oldest delivered order that its buyer has not been told of.</summary>
    public static Order? FindUnread(Sql sql, long account) =>
        Find(sql, "account = ?1 AND state = 1 AND shown = 0 ORDER BY id LIMIT 1", account);

    /// <summary>How many more days the account's monthly card runs, today included.</summary>
    public int CardDays(Sql sql, long account) =>
        (int)Math.Max(0, sql.Number("SELECT ends FROM card WHERE account = ?1", account) - _backend.Today);

    /// <summary>The diamonds that the account's monthly card has paid today.</summary>
    public int PaidByCard(Sql sql, long account) => (int)sql.Number(
        "SELECT change FROM ledger WHERE account = ?1 AND reason = ?2 AND ref = ?3", account, CardReason, DayMark);

    /// <summary>How often the account may still buy it now.</summary>
    public int Left(Sql sql, long account, CashProduct product)
    {
        if (product.Limit == 0) return int.MaxValue;

        var since = product.Days == 0 ? 0 : _backend.Now - Backend.Days(product.Days);
        return product.Limit - (int)sql.Number("""
            SELECT count(*) FROM cash_order WHERE account = ?1 AND state = 1 AND product = ?2 AND settled > ?3
            """, account, product.Id, since);
    }

    static Order? Find(Sql sql, string which, params ReadOnlySpan<object?> values) => sql.Row(
        "SELECT id, account, channel, product, state, gift FROM cash_order WHERE " + which,
        row => new Order(row.GetInt64(0), row.GetInt64(1), (Channel)row.GetInt32(2), row.GetString(3),
            (OrderState)row.GetInt32(4),
            row.IsDBNull(5) ? null : JsonSerializer.Deserialize<Gift>(row.GetString(5))), values);

    void Admit(Sql sql, long account, CashProduct product)
    {
        var cardDays = CardDays(sql, account);
        Refusal.Unless(product.Category != ProductKind.Card || cardDays < MostCardDays, "cardYear");
        Refusal.Unless(product.Category != ProductKind.CardPack || cardDays > 0, "packCard");
        Refusal.Unless(Left(sql, account, product) > 0, "packLimit");
    }

    Gift Deliver(Sql sql, Order order)
    {
        var product = _products.Find(order.Product) ?? throw new Refusal("productOffSale");
        Admit(sql, order.Account, product);

        // What the buyer has already comes as coins.
        var owned = Belongings.Of(sql, order.Account);
        var items = _products.ItemsOf(product).ToLookup(item => owned.Contains(item.Id));
        var gift = new Gift([.. items[false].Select(item => item.Id)],
            product.Coin + (product.Bonus?.Coin ?? 0) + items[true].Sum(_backend.LuckyDraw.CoinsFor), product.Diamond);
        _backend.Gifts.Hand(sql, order.Account, gift, Reason);
        if (product.Category == ProductKind.Card)
        {
            sql.Run("""
                INSERT INTO card (account, ends) VALUES (?1, ?2 + ?3)
                ON CONFLICT (account) DO UPDATE SET ends = max(ends, ?2) + ?3
                """, order.Account, _backend.Today, product.Days);
            PayCardHolder(sql, order.Account);
        }

        return gift;
    }

    /// <summary>Once on each day, that of the purchase included.</summary>
    void PayCardHolder(Sql sql, long account)
    {
        if (CardDays(sql, account) == 0) return;

        var card = _products.All.First(product => product.Category == ProductKind.Card);
        _backend.Wallets.Book(sql, account, Currency.Diamond, card.PerDay, CardReason, DayMark);
    }
}
