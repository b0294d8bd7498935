using Lumo.App.Data;
using Lumo.NativeServices;

namespace Lumo.App.Panel;

/// <summary>The ways to more money: diamonds are bought, everything else is made of diamonds.</summary>
public static class Funds
{
    /// <summary>For somebody who has too little for this price.</summary>
    /// <param name="setCanPop">Told whether the page that sells may close: not while diamonds are changed.</param>
    public static async Task GetMore(CurrencyType currency, int price, Action<bool>? setCanPop = null)
    {
        if (currency == CurrencyType.DIAMOND)
        {
            TopUp();
            return;
        }

        // What is offered depends on what is missing, and some may have been spent on another device.
        await UIDialogManager.Instance.WhileLoading(DataManager.Instance.RefreshConsumablesCoinDiamond());
        Convert(new() { toCurrencyType = currency, price = price, CanPopCallback = setCanPop });
    }

    public static void TopUp() => UIPanelManager.Instance.PushPanel(ScreenName.DepositPanel);

    /// <summary>A page that waits for the popup is free again when there is none.</summary>
    public static void Convert(ConvertCoinRateData data)
    {
        var popups = UIPopupPanelManager.Instance;
        if (popups.FindPanelWithPanelType(ScreenName.ConvertCoinPopup) != null) return;
        if (!popups.PushPanel(ScreenName.ConvertCoinPopup, data)) data.CanPopCallback?.Invoke(true);
    }

    /// <summary>Where somebody was when they wanted more.</summary>
    public static void LogEntry(string eventId) => LumoAnalyticService.Instance.LogEvent(
        eventId, "environment", () => UIPanelManager.Instance.currentPanel.OrNull()?.GetPanelDisplayName() ?? "");
}
