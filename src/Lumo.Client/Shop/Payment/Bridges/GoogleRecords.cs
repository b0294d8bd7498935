namespace Lumo.App.Payment;

/// <summary>What the store knows of a product.</summary>
public class GoogleSkuDetail
{
    public string? productId, type, title, name;

    /// <summary>With the currency, as the store shows it.</summary>
    public string? price;

    public long price_amount_micros;
    public string? price_currency_code, description, skuDetailsToken;
}

/// <summary>
/// A purchase as the store keeps it until it is consumed. The plug-in may name token and product in two ways.
/// </summary>
public class GooglePurchaseInfo
{
    const int Pending = 4;

    public string? orderId, packageName, productId;
    public string[]? productIds;
    public int skuType;
    public string? token, purchaseToken;
    public long purchaseTime;
    public int quantity = 1;
    public string? developerPayload;
    public int purchaseState = 1;
    public string? signature;

    public string? GetToken() => string.IsNullOrEmpty(token) ? purchaseToken : token;

    public string? GetProductId() => string.IsNullOrEmpty(productId) ? productIds?.FirstOrDefault() : productId;

    public GooglePurchaseState GetPurchaseState() =>
        purchaseState == Pending ? GooglePurchaseState.PENDING : GooglePurchaseState.PURCHASED;
}

public enum GooglePurchaseState { UNSPECIFIED_STATE, PURCHASED, PENDING }
