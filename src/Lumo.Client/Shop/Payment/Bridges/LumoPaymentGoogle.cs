/*
 * Passes calls on to the store's billing plug-in and hands its answers to the callbacks given.
 * Init has to come first: until it has found the plug-in, the other calls do nothing, their
 * callbacks stay silent, and the two state queries return NoPlugIn.
 */
namespace Lumo.App.Payment;

/// <summary>An answer of the store's plug-in, on a thread of its own.</summary>
public delegate void OnGoogleIAPCallBack(GoogleIAPResultCode code, string? info);

public class LumoPaymentGoogle : Singleton<LumoPaymentGoogle>
{
    public const string PlugInClass = "com.orvin.googleiap.GoogleIAP";

    /// <summary>
    /// The same number as GoogleIAPResultCode.FEATURE_NOT_SUPPORTED, so a caller who casts the
    /// state cannot tell the two apart.
    /// </summary>
    const int NoPlugIn = -2;

    IPlugIn? _payObject;

    public void Init(OnGoogleIAPCallBack init, OnGoogleIAPCallBack connection, OnGoogleIAPCallBack queryPurchases)
    {
        // Once the plug-in is found, later callbacks are ignored; if it was not found, the next
        // call tries again.
        if (_payObject != null) return;
        _payObject = PlugIns.Find(PlugInClass)?.Call("getInstance") as IPlugIn;
        _payObject?.Call("Init", this, init, connection, queryPurchases);
    }

    /// <param name="productIds">Joined by "|".</param>
    public void QuerySkuDetails(GoogleIAPSkuType skuType, string productIds, OnGoogleIAPCallBack callback) =>
        _payObject?.Call("QuerySkuDetails", (int)skuType, productIds, callback);

    /// <summary>
    /// Takes no callback, unlike its neighbours; the one for purchases was handed over in Init.
    /// </summary>
    public void QueryPurchases(GoogleIAPSkuType skuType) => _payObject?.Call("QueryPurchases", (int)skuType);

    public void StartConnection(OnGoogleIAPCallBack callback) => _payObject?.Call("StartConnection", callback);

    public int GetConnectionState() => _payObject?.Call("GetConnectionState") as int? ?? NoPlugIn;

    public int GetPaymentResult() => _payObject?.Call("GetPaymentResult") as int? ?? NoPlugIn;

    public void Pay(string productId, GoogleIAPSkuType skuType, string accountId, OnGoogleIAPCallBack callback) =>
        _payObject?.Call("Pay", productId, (int)skuType, accountId, callback);

    /// <summary>Consumes a purchase, so that it can be made again.</summary>
    public void FinalProcessPayment(string purchaseJson, OnGoogleIAPCallBack callback) =>
        _payObject?.Call("FinalProcessPayment", purchaseJson, callback);
}
