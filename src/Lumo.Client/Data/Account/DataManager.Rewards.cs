using System.Text.Json.Nodes;

namespace Lumo.App.Data;

// Purchases and rewards: what they add to the account, and how the user is shown them.
public partial class DataManager
{
    /// <param name="currencyType">The number of a <see cref="CurrencyType"/>.</param>
    public async Task<PurchaseItemResult> PurchaseItem(long productId, int price, string currencyType)
    {
        var purchase = new PurchaseItemResult { result = PurchaseItemResult.Failed };
        if (productId < 0) return purchase;

        var generation = _generation;
        var reply = await Http.PurchaseItem(productId, price, currencyType);
        if (generation != _generation) return purchase;
        if (reply.code == LumoNetCode.TooFewCoins) return new() { result = PurchaseItemResult.TooFewCoins };
        if (reply.code == LumoNetCode.TooFewDiamonds) return new() { result = PurchaseItemResult.TooFewDiamonds };
        if (!reply.Ok) return new() { result = PurchaseItemResult.Failed, msg = reply.error };

        Payloads.TryRead(() =>
        {
            var receipt = JsonText.Tree(reply.data ?? "");
            // Only read to be checked: a receipt that names no currency is not one.
            _ = (int)Payloads.Member(receipt, "currencyType");
            var positions = (string?)Payloads.Member(receipt, Payloads.PositionsMember);
            purchase.items = Receive(Payloads.Member(receipt, Payloads.ListMember).AsArray(), positions);
            purchase.changed = JsonText.Read<ShopItemData[]>(receipt?["changed"]) ?? [];
            purchase.result = PurchaseItemResult.Bought;
        });
        return purchase;
    }

    /// <summary>Adds a reward to the account and answers what to show of it.</summary>
    public UserItemDisplay[]? ReceiveRewards(string? data)
    {
        if (string.IsNullOrEmpty(data)) return null;
        UserItemDisplay[]? items = null;
        Payloads.TryRead(() =>
        {
            var reward = JsonText.Tree(data);
            items = Receive(reward?[Payloads.ListMember]?.AsArray(), (string?)reward?[Payloads.PositionsMember]);
        });
        return items;
    }

    /// <summary>
    /// None for an empty list, and for an unreadable one, of which the entries before the fault stay added.
    /// </summary>
    public List<UserOwnedItem>? ParseAndAddPayloadList(JsonArray? jArray) => Parse(jArray, Add);

    /// <summary>Changes nothing in the account. None for an empty or unreadable list.</summary>
    public List<UserOwnedItem>? ParsePayloadList(JsonArray? jArray)
    {
        if (jArray != null) EngineLog.Info(jArray.ToJsonString());
        return Parse(jArray, _ => true);
    }

    /// <param name="displayIndex">The positions to show, such as "0,2". Without a valid one, all are shown.</param>
    public UserItemDisplay[]? GetDisplayItemsFromPayloadListResult(List<UserOwnedItem>? list, string? displayIndex)
    {
        var positions = Payloads.Positions(displayIndex);
        return list?.Where((_, at) => positions.Count == 0 || positions.Contains(at)).Select(Payloads.Display)
            .ToArray();
    }

    /// <summary>The currencies that a purchase for money gave, as far as the reply can be read.</summary>
    public UserItemDisplay[] GetDisplayItemsFromPurchaseResult(string? resultDatas)
    {
        if (string.IsNullOrEmpty(resultDatas)) return [];
        List<UserItemDisplay> shown = [];
        Payloads.TryRead(() =>
        {
            var entries = JsonText.Tree(resultDatas)?[Payloads.ListMember]?.AsArray() ?? [];
            foreach (var item in Payloads.Items(entries).Where(item => item.type != Payloads.Asset))
            {
                var display = Payloads.Display(item);
                (display.itemType, display.currencyType) = (ItemType.Currency, Payloads.CurrencyOf(item));
                shown.Add(display);
            }
        });
        return [.. shown];
    }

    /// <summary>What a mission's award gave, as far as it can be read.</summary>
    public UserItemDisplay[] GetDisplayItemsFromPurchaseResultV1(JsonArray? jArray)
    {
        List<UserItemDisplay> shown = [];
        Payloads.TryRead(() =>
        {
            foreach (var entry in jArray ?? []) shown.Add(Payloads.Display(Payloads.AwardItem(entry)));
        });
        return [.. shown];
    }

    UserItemDisplay[]? Receive(JsonArray? entries, string? positions) =>
        GetDisplayItemsFromPayloadListResult(ParseAndAddPayloadList(entries), positions);

    static List<UserOwnedItem>? Parse(JsonArray? entries, Func<UserOwnedItem, bool> take)
    {
        if (entries is not { Count: > 0 }) return null;
        List<UserOwnedItem> items = [];
        return Payloads.TryRead(() => items.AddRange(Payloads.Items(entries).Where(take))) ? items : null;
    }

    /// <summary>False for an asset that everyone owns.</summary>
    bool Add(UserOwnedItem item)
    {
        if (item.type == Payloads.Coin) userCoin += (int)item.amount;
        else if (item.type == Payloads.Diamond) userDiamond += (int)item.amount;
        else if (IsDefault(item.assetMetaData?.assetName)) return false;
        else userOwnedItems.Add(item);
        return true;
    }

    public class PurchaseItemResult
    {
        public const int Bought = 0, TooFewCoins = 2, Failed = 3, TooFewDiamonds = 4;

        public int result;

        /// <summary>Why the server refused.</summary>
        public string? msg;

        /// <summary>None when the purchase gave nothing to show.</summary>
        public UserItemDisplay[]? items;

        /// <summary>Everything on sale that holds some of it: owned now, or cheaper.</summary>
        public ShopItemData[] changed = [];
    }

    /// <summary>One line of a reward or purchase dialog.</summary>
    public class UserItemDisplay()
    {
        public string? displayName;
        public int count;

        /// <summary>The address of a picture, or "coin" or "diamond".</summary>
        public string? icon;

        public ItemType itemType;
        public CurrencyType currencyType;
        public AssetMetaData? assetMetaData;

        public UserItemDisplay(UserItemDisplay other) : this()
        {
            (displayName, count, icon) = (other.displayName, other.count, other.icon);
            (itemType, currencyType, assetMetaData) = (other.itemType, other.currencyType, other.assetMetaData);
        }
    }

    /// <summary>An entry of a payload list, for replies that are read as records.</summary>
    public class PayloadList
    {
        public string? type, displayName;
        public int classId;
        public CurrencyAmount? data;
    }

    public class CurrencyAmount
    {
        public int amount;
    }
}
