namespace Lumo.App.Data;

/// <summary>What a screen hands to the popup "ConvertCoinPopup", which turns diamonds into coins.</summary>
public class ConvertCoinRateData
{
    public CurrencyType toCurrencyType = CurrencyType.COIN;

    /// <summary>Units for one diamond.</summary>
    public double rate;

    /// <summary>What the user wants to pay, in coins; -1 for nothing.</summary>
    public int price = -1;

    public bool isDepositPanel;

    /// <summary>Told whether the opener may close: not while the popup is open.</summary>
    public Action<bool>? CanPopCallback;
}
