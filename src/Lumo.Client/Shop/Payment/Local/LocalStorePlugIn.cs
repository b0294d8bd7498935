using Lumo.App.IAP;
using Lumo.App.Panel;
using static Lumo.ApiRequest;
using static Lumo.App.Payment.GoogleIAPResultCode;

namespace Lumo.App.Payment;

/// <summary>
/// Stands in for a store. Like one it keeps each purchase until it is consumed, here in a file of the data folder.
/// </summary>
sealed class LocalStorePlugIn : IPlugIn
{
    const int Lists = 3;

    readonly string _file = Path.Combine(Folders.Data, "store-purchases.json");

    OnGoogleIAPCallBack? _queried;
    bool _isPaying;

    public object? Call(string method, params object?[] arguments)
    {
        switch (method, arguments)
        {
            case ("getInstance", _):
                return this;
            case ("Init", [_, OnGoogleIAPCallBack init, OnGoogleIAPCallBack connection, OnGoogleIAPCallBack queried]):
                _queried = queried;
                init(OK, null);
                connection(OK, null);
                TellPurchases();
                return null;
            case ("StartConnection", [OnGoogleIAPCallBack connection]):
                connection(OK, null);
                return null;
            case ("QueryPurchases", _):
                TellPurchases();
                return null;
            case ("QuerySkuDetails", [_, string ids, OnGoogleIAPCallBack reply]):
                Describe(ids.Split('|'), reply).Forget();
                return null;
            case ("GetConnectionState", _):
                return (int)SERVICE_CONNECTED;
            case ("GetPaymentResult", _):
                return (int)(_isPaying ? BILLING_DOING : BILLING_PREPARE);
            case ("Pay", [string product, _, _, OnGoogleIAPCallBack report]):
                Sell(product, report).Forget();
                return null;
            case ("FinalProcessPayment", [string purchase, OnGoogleIAPCallBack reply]):
                reply(Consume(purchase) ? OK : ITEM_NOT_OWNED, null);
                return null;
            default:
                throw new MissingMethodException(nameof(LocalStorePlugIn), method);
        }
    }

    public object? Value(string field) => null;

    static async Task Describe(string[] ids, OnGoogleIAPCallBack reply)
    {
        List<GoogleSkuDetail> details = [];
        for (var type = 0; type < Lists && details.Count < ids.Length; type++)
        {
            var list = await HttpManager.Instance.PaymentGetProductList(type);
            if (!list.Ok || !HttpManager.TryReadRecord(list.data, out IAPProduct[]? products)) break;
            details.AddRange(products.Where(product => ids.Contains(product.id)).Select(product =>
                new GoogleSkuDetail { productId = product.id, price = CashPrice.Of(product.amount) }));
        }

        reply(details.Count > 0 ? OK : SERVICE_UNAVAILABLE, JsonText.Write(details));
    }

    async Task Sell(string productId, OnGoogleIAPCallBack report)
    {
        _isPaying = true;
        var (code, purchase) = (ERROR, (string?)null);
        try
        {
            (code, purchase) = await CheckOut(productId);
        }
        finally
        {
            _isPaying = false;
            report(code, purchase);
        }
    }

    async Task<(GoogleIAPResultCode Code, string? Purchase)> CheckOut(string productId)
    {
        var product = await HttpManager.Instance.CashDetailProductInfo(productId);
        if (product.data is not { } offer)
            return (product.Ok || product.code == LumoNetCode.ACTIONOUTLINE ? ITEM_UNAVAILABLE : ERROR, null);

        var choice = await UIDialogManager.Instance.CheckOut(
            new() { product = offer.checkoutName, price = $"{offer.amount / 100}.{offer.amount % 100:00}" },
            canBeSilent: false);
        if (choice == CheckoutChoice.Cancel) return (USER_CANCELED, null);

        var token = await Post("/local/checkout/google", ("productId", productId),
            ("outcome", choice == CheckoutChoice.Pay ? "paid" : "failed")).Local().AsText();
        if (!token.Ok)
        {
            UIDialogManager.Instance.Toast(token.error);
            return (ERROR, null);
        }

        var purchase = JsonText.Write(new GooglePurchaseInfo
        {
            productId = productId, token = token.data, skuType = (int)GoogleIAPSkuType.INAPP,
        });
        Keep([.. Purchases(), purchase]);
        return (BILLING_PURCHASED, purchase);
    }

    void TellPurchases() => _queried?.Invoke(OK, Purchases() is { Count: > 0 } kept ? JsonText.Write(kept) : "");

    bool Consume(string purchase)
    {
        var kept = Purchases();
        if (!kept.Remove(purchase)) return false;
        Keep(kept);
        return true;
    }

    List<string> Purchases()
    {
        try
        {
            var text = RecordFile.Read(_file);
            return text != null && HttpManager.TryReadRecord(text, out List<string>? kept) ? kept : [];
        }
        catch (InvalidDataException e)
        {
            EngineLog.Warn($"The purchases are lost. {e.Message}");
            return [];
        }
    }

    void Keep(List<string> purchases) => RecordFile.Write(_file, JsonText.Write(purchases));
}
