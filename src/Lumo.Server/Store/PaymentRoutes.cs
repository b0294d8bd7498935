using System.Globalization;
using Lumo.Server.Catalogue;
using Lumo.Server.Http;
using Lumo.Server.Money;

namespace Lumo.Server.Store;

/// <summary>Orders, and the checkout that plays the payment services. No money moves.</summary>
internal sealed class PaymentRoutes(Backend backend) : IArea
{
    /// <summary>Tells the store to keep the purchase, for the account that it belongs to.</summary>
    const int NotHere = -1;

    public void Map(RouteTable routes)
    {
        routes.Post("/payment/create", Create);
        routes.Post("/payment/query", call => Tell(call,
            backend.Db.Read(sql => Orders.Find(sql, call.Me, call.Id("cashOrderId"))) ?? throw new Refusal("orderUnknown")));
        routes.Post("/payment/google/verify", Verify);
        routes.Post("/payment/apple/verify", _ => throw new Refusal("payElsewhere"));
        routes.Post("/cash/order/unread", FindUnread);

        routes.Get("/local/checkout", Show);
        routes.Command("/local/checkout/settle", call => backend.Db.Write(sql =>
            backend.Orders.Settle(sql, Orders.Find(sql, call.Text("order")) ?? throw new Refusal("orderUnknown"),
                IsPaid(call))));
        routes.Post("/local/checkout/google", BuyInStore);
    }

    object Create(Call call)
    {
        Refusal.Unless(call.Number("paymentType", 0, int.MaxValue) <= (int)Channel.Wechat, "payElsewhere");
        var (id, token) = backend.Db.Write(sql => backend.Orders.Create(
            sql, call.Me, ProductOf(call, "cashProductId"), call.Choice<Channel>("paymentType")));
        return new { paymentOrder = token, cashOrderId = $"{id}" };
    }

    object Verify(Call call)
    {
        var order = backend.Db.Read(sql => Orders.Find(sql, call.Text("token")));
        if (order != null && order.Account != call.Me) return new { status = NotHere };

        // A purchase that nobody knows would be asked for again at every start.
        return order == null ? new { status = OrderState.Failed } : Tell(call, order);
    }

    object FindUnread(Call call) => backend.Db.Read(sql => Orders.FindUnread(sql, call.Me)) is { } order
        ? Tell(call, order)
        : new { status = OrderState.Open };

    object Tell(Call call, Order order)
    {
        if (order.State == OrderState.Delivered && backend.Db.Write(sql => Orders.NoteShown(sql, order, isShown: true)))
            call.Lost += () => backend.Db.Write(sql => Orders.NoteShown(sql, order, isShown: false));
        var (gift, collector) = (order.Gift ?? new([]), backend.Showcase.CollectorOf(call.Asker));
        return new
        {
            status = order.State,
            productId = order.Product,
            payloadThumbnailIndex = Gifts.All,
            payloadList = backend.Gifts.Payload(gift, collector),
            changed = backend.Area<MallRoutes>().Changed(gift, collector),
        };
    }

    object Show(Call call)
    {
        var order = backend.Db.Read(sql => Orders.Find(sql, call.Text("order"))) ?? throw new Refusal("orderUnknown");
        var product = backend.Products.Find(order.Product) ?? throw new Refusal("productOffSale");
        return new
        {
            product = product.Name[call.Language],
            price = (ProductRoutes.PriceOf(product, call).Now / 100m).ToString("0.00", CultureInfo.InvariantCulture),
            channel = $"{order.Channel}".ToLowerInvariant(),
        };
    }

    /// <summary>A store has its own window, and tells the program only how it ended.</summary>
    string BuyInStore(Call call) => backend.Db.Write(sql =>
    {
        Refusal.Unless(call.Caller != null, "signedOut");
        var (_, token) = backend.Orders.Create(sql, call.Me, ProductOf(call, "productId"), Channel.Google);
        backend.Orders.Settle(sql, Orders.Find(sql, token)!, IsPaid(call));
        return token;
    });

    CashProduct ProductOf(Call call, string field) =>
        backend.Products.Find(call.Text(field)) ?? throw new Refusal("productOffSale");

    static bool IsPaid(Call call) => call.Text("outcome") switch
    {
        "paid" => true,
        "failed" => false,
        _ => throw new Refusal("badValue"),
    };
}
