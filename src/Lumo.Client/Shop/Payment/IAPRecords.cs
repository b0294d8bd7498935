namespace Lumo.App.IAP;

public enum IAPProductQueryResult { Success, NetworkError, DataParseError, ServiceUnavailable, ChannelInitError }

/// <summary>What is on sale, or why that is not known.</summary>
public class IAPProductQueryResultData
{
    public IAPProductQueryResult result;

    /// <summary>What the server said, after a network error.</summary>
    public string error = "";

    public IAPProduct[]? products;
}

public enum IAPPurchaseResult
{
    /// <summary>Refused: another purchase is under way.</summary>
    Purchasing,

    /// <summary>Paid, delivered, and the balances are up to date.</summary>
    Success,

    Failed,

    /// <summary>The product has been taken off sale.</summary>
    OffLine,

    Canceled,

    /// <summary>The payment could not be started.</summary>
    InitError,

    /// <summary>The payment app said something unknown.</summary>
    PurchaseError,

    TooQuickError,
}

/// <summary>How a purchase ended.</summary>
public class IAPPurchaseResultData
{
    public string productId = "";
    public IAPPurchaseResult result;

    /// <summary>One of <see cref="IAPErrorCode"/>, or the store's own.</summary>
    public int errorCode;

    /// <summary>For the user; the purchase manager has a text of its own for an empty one.</summary>
    public string errorDescribe = "";

    /// <summary>The reply that confirmed the order: it says what was delivered.</summary>
    public string resultDatas = "";

    public string payloadList = "", payloadVoList = "";
}

static class IAPErrorCode
{
    public const int NotStarted = -1, Busy = -2, OffSale = -3, NoApp = -4;

    /// <summary>The server or the payment app counts the order as failed.</summary>
    public const int OrderFailed = -100;

    public const int Canceled = -101, PaymentFailed = -102, NoAnswer = -103;
}

/// <summary>An order of the mainland's services.</summary>
public class PaymentCreateData
{
    /// <summary>For the payment app.</summary>
    public string? paymentOrder;

    /// <summary>A whole number, for asking how the order stands.</summary>
    public string? cashOrderId;
}
