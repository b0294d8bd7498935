using Lumo.Server.Avatars;
using Lumo.Server.Money;

namespace Lumo.Server.Store;

/// <summary>Something sold for pretend money as the client reads it, in lists and alone.</summary>
internal sealed record ProductRow(
    string Id, string Name, string CheckoutName, string Picture, string Description, int Amount, int OriginalAmount)
{
    public int Type => 0;
    public string Promotion => "";

    /// <summary>None for what has no bonus.</summary>
    public Bonus? CashProductPromotion { get; init; }

    /// <summary>How often one may buy it, or how long the card still runs.</summary>
    public string TopDesc { get; init; } = "";

    /// <summary>The days that the monthly card still runs.</summary>
    public string TopValue { get; init; } = "0";

    public string BottomDesc { get; init; } = "";
    public int Period { get; init; }

    /// <summary>How often the asker may still buy it.</summary>
    public int PeriodBuyLimit { get; init; }

    /// <summary>1 while the asker's monthly card runs.</summary>
    public int ActiveStatus { get; init; }

    public int Category { get; init; }
    public string CategoryText { get; init; } = "";
    public string[] DetailPictures { get; init; } = [];
    public IEnumerable<ItemRow> ItemList { get; init; } = [];
    public IEnumerable<Money> CurrencyItemList { get; init; } = [];
    public IEnumerable<Privilege> PrivilegeList { get; init; } = [];

    internal sealed record Bonus(string Description, string Type, int Amount);

    internal sealed record Money(Currency Id, string CurrencyName, string CurrencyType, int CurrencyValue);

    internal sealed record Privilege(string Description);
}
