namespace Lumo.App.IAP;

/// <summary>Something that is sold for money.</summary>
public class IAPProduct
{
    public string? id;
    public int type;
    public string? name, checkoutName, picture, description;

    /// <summary>In hundredths of the currency unit, as is <see cref="originalAmount"/>.</summary>
    public uint amount;

    /// <summary>The price as it is shown; the payment channel fills it.</summary>
    public string? amountString;

    public ulong originalAmount;
    public string? promotion;
    public CashProductPromotion? cashProductPromotion;
}

public class CashProductPromotion
{
    public string? description, type;
    public int amount;
}
