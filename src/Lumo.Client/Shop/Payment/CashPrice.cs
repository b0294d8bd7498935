using Lumo.App.Data;
using Lumo.App.Net;

namespace Lumo.App.IAP;

/// <summary>Amounts of money, which are counted in hundredths, with the sign of the region.</summary>
public static class CashPrice
{
    public static string Sign => Lumo.App.App.Region == ServerType.OverSea ? "$" : "¥";

    /// <summary>The same on cards, pages and bills: "$4.99".</summary>
    public static string Of(ulong amount) => DataManager.Instance.DisposeAmount(amount, Sign);
}
