using Lumo.App.Net;

namespace Lumo.App.IAP;

/// <summary>Amounts of money, which are counted in hundredths, with the sign of the region.</summary>
public static class CashPrice
{
    public static string Sign => Lumo.App.App.Region == ServerType.OverSea ? "$" : "￥";

    /// <summary>As a price list has it: whole amounts without decimals.</summary>
    public static string Short(uint amount) =>
        amount % 100 == 0 ? $"{Sign} {amount / 100}" : $"{Sign} {amount / 100}.{amount % 100:00}";

    /// <summary>As a bill has it.</summary>
    public static string Full(uint amount) => $"{Sign} {amount / 100}.{amount % 100:00}";
}
