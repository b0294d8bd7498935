using System.Text.Json;
using System.Text.Json.Nodes;
using static Lumo.App.Data.DataManager;

namespace Lumo.App.Data;

/// <summary>
/// Reads the lists in which the server says what a purchase or a reward gives: entries of "type" and "data".
/// </summary>
static class Payloads
{
    public const string Asset = "asset", Coin = "coin", Diamond = "diamond", Consumable = "consumable";
    public const string ListMember = "payloadList", PositionsMember = "payloadThumbnailIndex";

    /// <summary>
    /// Assets, coins and diamonds; other entries are passed over. Throws on reaching one that cannot be read.
    /// </summary>
    public static IEnumerable<UserOwnedItem> Items(JsonArray entries)
    {
        foreach (var entry in entries.OfType<JsonObject>())
        {
            if (entry["data"] is not JsonObject data) continue;
            var type = ((string?)entry["type"])?.ToLowerInvariant();
            if (type is Asset) yield return new() { type = type, assetMetaData = JsonText.Read<AssetMetaData>(data) };
            if (type is Coin or Diamond) yield return new() { type = type, amount = AmountOf(data) };
        }
    }

    /// <summary>Awards name their assets by any type that is no currency.</summary>
    public static UserOwnedItem AwardItem(JsonNode? entry)
    {
        var (type, data) = ((string?)Member(entry, "type"), Member(entry, "data"));
        return type is Coin or Diamond
            ? new() { type = type, amount = AmountOf(data) }
            : new() { type = Asset, assetMetaData = JsonText.Read<AssetMetaData>(data) };
    }

    public static UserItemDisplay Display(UserOwnedItem item) => item.type is Coin or Diamond
        ? new() { count = (int)item.amount, icon = item.type, displayName = Currency.GetCurrencyName(CurrencyOf(item)) }
        : new() { count = 1, icon = item.assetMetaData?.thumbnail, displayName = item.assetMetaData?.displayName };

    public static CurrencyType CurrencyOf(UserOwnedItem item) => item.type switch
    {
        Coin => CurrencyType.COIN,
        Diamond => CurrencyType.DIAMOND,
        _ => CurrencyType.NONE,
    };

    /// <summary>The numbers of a list such as "2,0"; what is no position is left out.</summary>
    public static HashSet<int> Positions(string? list) =>
        [.. (list ?? "").Split(',').Select(piece => int.TryParse(piece, out var at) ? at : -1).Where(at => at >= 0)];

    public static JsonNode Member(JsonNode? parent, string name) =>
        parent?[name] ?? throw new JsonException($"\"{name}\" is missing.");

    /// <summary>False, and a line in the log, when the reading met JSON of another shape.</summary>
    public static bool TryRead(Action read)
    {
        try
        {
            read();
            return true;
        }
        catch (Exception e) when (e is JsonException or InvalidOperationException or FormatException)
        {
            HttpManager.LogUnreadable(e);
            return false;
        }
    }

    static int AmountOf(JsonNode data) => JsonText.Read<int>(Member(data, "amount"));
}
