/*
 * Turns collected resources into lines of the reward list while it is shown. Show subscribes to
 * the static event of PlayerResourceChangePushCommand, and a push with the reason Collect starts
 * ShowLines, which adds currencies first and then items. The flag _shown is shared: clearing it
 * stops runs that are still waiting between lines.
 */
using Com.Orvin.Protobuf.Item;
using Com.Orvin.Protobuf.User;
using Lumo.App.Data;
using Lumo.App.UI;

namespace Lumo.App.Produce;

/// <summary>Shows what the user collects on the map, line after line, until it leaves.</summary>
sealed class CollectRewards
{
    /// <summary>
    /// The pause after each line: two currencies and one item appear at about 0, 0.15 and 0.3
    /// seconds.
    /// </summary>
    const float LineSeconds = 0.15f;

    bool _shown;

    static LumoRewardView? List => UINotificationManager.Instance.GetRewardView();

    public void Show(bool show)
    {
        // Removing the handler first keeps it subscribed only once, even if Show(true) is called
        // twice. The event is static and would otherwise keep this object alive.
        PlayerResourceChangePushCommand.onPlayerResourceChange -= OnCollectSuccess;
        if (show) PlayerResourceChangePushCommand.onPlayerResourceChange += OnCollectSuccess;
        // The list is emptied only on the change from shown to hidden.
        if (_shown && !show) List.OrNull()?.CleanData();
        _shown = show;
    }

    static void Add<T>(string? icon, string text) where T : LumoScrollItem =>
        List.OrNull()?.InsertData<T>(int.MaxValue, new() { iconPath = icon, content = text });

    /// <summary>The server names the new total; the world model takes its leaves from it.</summary>
    static void TellLeaves(CurrencyChanged change) => LumoNetworkManager.Instance.SendNotification(
        LumoNotification.LEAFCOUNTCHANGE,
        new LeafRewardChangeInfo((uint)change.Amount, [new() { LeafIncrease = (uint)change.ChangedAmount }]));

    /// <summary>
    /// Resources gained for another reason get no lines here.
    /// </summary>
    void OnCollectSuccess(PlayerResourceChangedPushReq reward)
    {
        if (reward.ChangedReason == ResourceChangedReason.Collect) ShowLines(reward).Forget();
    }

    /// <summary>
    /// Not awaited by the caller, so the lines of two pushes that come close together can mix.
    /// </summary>
    async Task ShowLines(PlayerResourceChangedPushReq reward)
    {
        // The refresh runs alongside and does not delay the first line.
        if (reward.CurrencyChanged.Count > 0) DataManager.Instance.RefreshConsumablesCoinDiamond().Forget();
        foreach (var change in reward.CurrencyChanged)
        {
            // Checked again after each pause. Leaving here also skips the leaf notifications of
            // the currencies that remain.
            if (!_shown) return;
            var icon = Currency.GetCorrectIcon(Currency.GetCurrenctType(change.CurrencyType));
            var amount = UIDefaultResources.Instance.rateConfig.GetConfig(
                ExchangeRateConvert.ConvertType.Currency, change.ChangedAmount);
            Add<LumoRewardScrollItemCurrency>(null, $"{icon}×{amount}");
            // Only Sparkle counts as leaves for the world model.
            if (change.CurrencyType == UserPropertyTypePb.Sparkle) TellLeaves(change);
            await Wait.Seconds(LineSeconds);
        }

        // Changes without an Amd have nothing to show, and cost no pause either.
        foreach (var change in reward.AmdChanged.Where(change => change.Amd != null))
        {
            if (!_shown) return;
            Add<LumoRewardScrollItemAMD>(change.Amd.Thumbnail, $"{change.Amd.DisplayName}×{change.ChangedAmount}");
            await Wait.Seconds(LineSeconds);
        }
    }
}
