using Lumo.App.Config;
using Lumo.App.Panel;

namespace Lumo.App.Data;

// Balances, owned items and the rename card.
public partial class DataManager
{
    const float RenameCardToastSeconds = 3;

    /// <summary>Names of assets that everyone owns.</summary>
    public readonly HashSet<string> defaultItems = [];

    /// <summary>What purchases and rewards have given since the sign-in.</summary>
    public readonly List<UserOwnedItem> userOwnedItems = [];

    public CInt userCoin, userDiamond, userSparkle, userGachaCoin;

    RenameCardData? _userRenameCardInfo;

    /// <summary>Coins for one diamond.</summary>
    public CInt GoldRate { get; } = 10;

    public int GetUserCoinsCount() => userCoin;

    public int GetUserDiamondsCount() => userDiamond;

    public int GetUserCurrencyCount(CurrencyType currencyType) => currencyType switch
    {
        CurrencyType.COIN => userCoin.value(),
        CurrencyType.DIAMOND => userDiamond.value(),
        CurrencyType.SPARKLE => userSparkle.value(),
        CurrencyType.GACHACOIN => userGachaCoin.value(),
        _ => 0,
    };

    /// <summary>After false the balances are as they were.</summary>
    public async Task<bool> RefreshConsumablesCoinDiamond() =>
        (await FetchBalances()).data is { } balances && TakeBalances(balances);

    /// <summary>None before the first refresh.</summary>
    public RenameCardData? GetUserRenameCardInfo() => _userRenameCardInfo;

    /// <summary>A refusal is shown to the user.</summary>
    public async Task<bool> RefreshRenameCardInfo()
    {
        var generation = _generation;
        var reply = await Http.GetRenameCardInfo();
        if (generation != _generation) return false;
        if (reply.Ok) _userRenameCardInfo = reply.data;
        else if (reply.IsRefused) UIDialogManager.Instance.Toast(reply.error ?? "", RenameCardToastSeconds);
        return reply.Ok;
    }

    public bool IsUserOwned(string? assetName) => assetName != null && userOwnedItems.Exists(item =>
        item.type == Payloads.Asset
            && assetName.Equals(item.assetMetaData?.assetName, StringComparison.OrdinalIgnoreCase));

    /// <summary>Removes from every category what the user may not use. The categories stay.</summary>
    public void FilterItemList(List<ProduceHeaderModel> list)
    {
        foreach (var category in list)
        {
            category.assetList?.RemoveAll(asset => !asset.isDefault && !IsUserOwned(asset.assetAddress));
        }
    }

    public void FilterItemList(List<string> list) => list.RemoveAll(name => !MayUse(name));

    public void FilterItemList(List<AssetConfig> list) => list.RemoveAll(asset => !MayUse(asset.AssetName));

    /// <summary>The first owned consumable, of whatever class.</summary>
    public UserOwnedConsumable? GetConsumable(int classId) =>
        userOwnedItems.Find(item => item.type == Payloads.Consumable) is { } found
            ? new() { name = Payloads.Consumable, amount = (int)found.amount }
            : null;

    /// <summary>An amount of hundredths as "12.05", after the prefix.</summary>
    public string DisposeAmount(ulong amount, string special = "") => $"{special}{amount / 100}.{amount % 100:00}";

    public string SimpleAmount(ulong amount, string special = "") => $"{special}{amount}";

    /// <param name="simpleDispose">The amount counts hundredths.</param>
    /// <param name="containZero">Without it, 0 gives an empty text.</param>
    public string DisposeAmount(ulong amount, bool simpleDispose, bool containZero, string special = "")
    {
        if (amount == 0 && !containZero) return "";
        return simpleDispose ? DisposeAmount(amount, special) : SimpleAmount(amount, special);
    }

    bool MayUse(string? assetName) => IsDefault(assetName) || IsUserOwned(assetName);

    bool IsDefault(string? assetName) => assetName != null && defaultItems.Contains(assetName);

    Task<ResultWithCodeAndData<UserAssetConsumble>> FetchBalances() =>
        Retry(Http.GetUserConsumables, reply => reply.data != null);

    bool TakeBalances(UserAssetConsumble balances)
    {
        if (balances.userId != userInfo?.id) return false;
        (userCoin, userDiamond) = (balances.coin, balances.diamond);
        (userSparkle, userGachaCoin) = (balances.leaf, balances.gachaCoin);
        return true;
    }
}
