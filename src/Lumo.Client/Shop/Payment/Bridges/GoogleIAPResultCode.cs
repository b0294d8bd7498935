namespace Lumo.App.Payment;

/// <summary>What the store's plug-in reports, and the states of its connection and its payment.</summary>
public enum GoogleIAPResultCode
{
    UNKNOWN = -999,
    SERVICE_TIMEOUT = -3,
    FEATURE_NOT_SUPPORTED = -2,
    SERVICE_DISCONNECTED = -1,
    OK = 0,
    USER_CANCELED = 1,
    SERVICE_UNAVAILABLE = 2,
    BILLING_UNAVAILABLE = 3,
    ITEM_UNAVAILABLE = 4,
    DEVELOPER_ERROR = 5,
    ERROR = 6,
    ITEM_ALREADY_OWNED = 7,
    ITEM_NOT_OWNED = 8,
    BILLING_DOING = 100,
    BILLING_PENDING = 101,
    BILLING_PURCHASED = 102,
    BILLING_FINAL_PROCESS = 104,
    BILLING_PREPARE = 110,
    SERVICE_CONNECTING = 201,
    SERVICE_CONNECTED = 202,
    SERVICE_CLOSED = 203,
}

public enum GoogleIAPSkuType { INAPP = 1, SUBS }
