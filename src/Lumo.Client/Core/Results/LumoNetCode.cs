namespace Lumo;

/// <summary>
/// Result codes: those the client makes itself ("-1", "E_", "C_") and those of the servers that callers test.
/// </summary>
public static class LumoNetCode
{
    public const string Default = "-1";
    public const string SerializeFailed = "E_1";
    public const string ParameterError = "E_2";
    public const string UpLoadFailed = "E_3";
    public const string HTTPOK = "200";
    public const string ACTIONOUTLINE = "A1011";
    public const string FAILPAY = "A1015";
    public const string COINlESS = "A0440";
    public const string VIOLATION = "A0450";
    public const string CLIENTCASHPRODUCTOFFLINE = "A0904";
    public const string OK = "0";
    public const string SOCKET_DISCONNECTED = "C_001";
    public const string ExistSeq = "C_100";
    public const string TimeOut = "C_101";
    public const string Other = "C_1000";
    public const string WORLD_ACTION_OFF_LINE = "1011";
    public const string WORLD_ACTION_PAY_CURRENCY = "1014";
    public const string SameMapError = "W_100";
    public const string ADDFRIENDFAIL = "A0408";

    /// <summary>What was asked for is no longer there, or never was.</summary>
    public const string Gone = "A0103";
}
