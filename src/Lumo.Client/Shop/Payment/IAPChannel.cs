using Lumo.App.Data;

namespace Lumo.App.IAP;

/// <summary>One way of paying. Whatever goes wrong is an outcome, never an exception.</summary>
public abstract class IAPChannel
{
    const double BetweenRefreshes = 3, LongestRefresh = 60;

    /// <summary>The server tells nobody else about an order, and whoever wants to sign in must not wait for it.</summary>
    protected static bool IsSignedIn => HttpManager.StoredToken != null;

    /// <summary>Once, when the home screen loads.</summary>
    public abstract void Init();

    /// <summary>A payment could be started now.</summary>
    public abstract bool CanMakePayment();

    /// <summary>What is on sale, with prices to show.</summary>
    public abstract Task<IAPProductQueryResultData> GetProductsInfo(int type);

    /// <summary>Ends when the outcome is final. Success means that the server has delivered.</summary>
    public abstract Task<IAPPurchaseResultData> PurchaseProduct(string productId);

    /// <summary>Orders that were delivered while nobody saw it; none where the server keeps them.</summary>
    public virtual Task<List<IAPPurchaseResultData>>? GetUnreadOrders() => null;

    /// <summary>
    /// After a delivery. When the balances cannot be had for a minute, the next refresh will bring them: the goods are
    /// there all the same.
    /// </summary>
    protected static async Task RefreshBalances()
    {
        var end = Clock.Real + LongestRefresh;
        while (!await DataManager.Instance.RefreshConsumablesCoinDiamond() && IsSignedIn && Clock.Real < end)
            await Wait.Seconds(BetweenRefreshes, real: true);
    }

    /// <summary>The products as the server lists them; their prices are the channel's to fill in.</summary>
    protected async Task<IAPProductQueryResultData> FetchProducts(int type)
    {
        var reply = await HttpManager.Instance.PaymentGetProductList(type);
        if (!reply.Ok)
        {
            EngineLog.Warn($"GetProductsInfo:{reply.error}");
            return new() { result = IAPProductQueryResult.NetworkError, error = reply.error ?? "" };
        }

        return HttpManager.TryReadRecord(reply.data, out IAPProduct[]? products)
            ? new() { products = products }
            : new() { result = IAPProductQueryResult.DataParseError };
    }
}
