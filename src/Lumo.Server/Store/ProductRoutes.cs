using Lumo.Server.Avatars;
using Lumo.Server.Catalogue;
using Lumo.Server.Data;
using Lumo.Server.Http;
using Lumo.Server.Money;

namespace Lumo.Server.Store;

/// <summary>What is sold for pretend money: diamonds, packs and the monthly card.</summary>
internal sealed class ProductRoutes(Backend backend) : IArea
{
    readonly CashProducts _products = backend.Products;

    public void Map(RouteTable routes)
    {
        routes.Post("/cash/product/tab", call =>
            _products.Tabs.Select(tab => new { tab.Type, name = tab.Name[call.Language] }));
        routes.Post("/cash/product/list", call =>
            Describe(call, _products.Lists[call.Number("type", 0, _products.Lists.Length - 1)]).Where(IsOnOffer));
        routes.Post("/cash/product/detail", call => Describe(call,
            [_products.Find(call.Text("productId")) ?? throw new Refusal("productGone")])[0]);
        routes.Post("/cash/product/promotion/description", call =>
            new { content = _products.Promotion[call.Language] });
        routes.Post("/cash/product/sign/privilege", call => backend.Db.Read(sql => new
        {
            privilegeList = Privileges(call.Language),
            activeStatus = backend.Orders.CardDays(sql, call.Me) > 0 ? 1 : 0,
            paidToday = backend.Orders.PaidByCard(sql, call.Me),
        }));
    }

    /// <summary>In the money of the caller's region.</summary>
    public static CashPrice PriceOf(CashProduct product, Call call) => call.IsOversea ? product.Dollars : product.Yuan;

    /// <summary>What one has bought and can never buy again is not; the rest comes back after its days.</summary>
    static bool IsOnOffer(ProductRow product) => product.PeriodBuyLimit > 0 || product.Period > 0;

    List<ProductRow> Describe(Call call, CashProduct[] products) => backend.Db.Read(sql =>
    {
        var collector = backend.Showcase.CollectorOf(sql, call.Asker);
        return products.Select(product => Describe(sql, call, product, collector)).ToList();
    });

    ProductRow Describe(Sql sql, Call call, CashProduct product, Collector collector)
    {
        var (language, cardDays) = (call.Language, backend.Orders.CardDays(sql, call.Me));
        var (left, price) = (backend.Orders.Left(sql, call.Me, product), PriceOf(product, call));
        var (name, about) = (product.Name[language], product.Top?[language] ?? "");
        var (top, bottom) = product switch
        {
            { Category: ProductKind.Card } => (cardDays > 0 ? call.Say("cardDays", cardDays) : "", about),
            { Limit: > 0 } => (about, call.Say("packLeft", left)),
            _ => (about, ""),
        };
        var pictures = Array.ConvertAll(product.Pictures, backend.Picture);

        // The cards of diamonds show what stands behind the first ">".
        return new(product.Id, product.Category == ProductKind.Diamonds ? $"<b>{product.Diamond}" : name, name,
            pictures[0], product.About?[language] ?? "", price.Now, price.Was)
        {
            CashProductPromotion = product.Bonus is { } bonus ? new(bonus.Mark[language], "coin", bonus.Coin) : null,
            TopDesc = top,
            TopValue = $"{cardDays}",
            BottomDesc = bottom,
            Period = product.Days,
            PeriodBuyLimit = left,
            ActiveStatus = cardDays > 0 ? 1 : 0,
            Category = (int)product.Category,
            CategoryText = _products.TabOf(product).Name[language],
            DetailPictures = pictures,
            ItemList = _products.ItemsOf(product).Select(item => backend.Showcase.Item(item, collector)),
            CurrencyItemList = Currencies(call, product),
            PrivilegeList = product.Category == ProductKind.Card ? Privileges(language) : [],
        };
    }

    static IEnumerable<ProductRow.Money> Currencies(Call call, CashProduct product)
    {
        if (product.Diamond > 0)
        {
            yield return new(Currency.Diamond, call.Say("packDiamond"), "DIAMOND", product.Diamond);
        }

        if (product.Coin > 0) yield return new(Currency.Coin, call.Say("packCoin"), "COIN", product.Coin);
    }

    ProductRow.Privilege[] Privileges(Language language) => [new(_products.Privilege[language])];
}
