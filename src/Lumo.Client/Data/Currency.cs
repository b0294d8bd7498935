using Com.Orvin.Protobuf.User;
using Lumo.App.UI;

namespace Lumo.App.Data;

/// <summary>
/// How currencies and friendship levels are named and drawn. A sprite is the markup of an icon inside a label.
/// </summary>
public static class Currency
{
    public const string diamondSprite = "<sprite=3183>", coinSprite = "<sprite=3184>";
    public const string sparkeSprite = "<sprite=3195>", gachaSprite = sparkeSprite, renameSprite = "<sprite=3196>";

    public static readonly Color coinTextColor = Color.Black, diamondTextColor = Color.Black;
    public static readonly Color SparkTextColor = Color.Black;

    const int FriendshipLevels = 11, FriendshipSpriteBase = 3184;

    public static IReadOnlyList<string> friendshipLevelName { get; } =
        [.. Enumerable.Range(0, FriendshipLevels).Select(level => $"R{level}")];

    public static IReadOnlyList<string> friendshipLevelSprite { get; } =
        ["", .. Enumerable.Range(1, FriendshipLevels - 1).Select(level => $"<sprite={FriendshipSpriteBase + level}>")];

    public static string diamondName => Name(LocaleKey.Currency_diamondName);
    public static string coinName => Name(LocaleKey.Currency_coinName);
    public static string sparkeName => Name(LocaleKey.Currency_sparkeName);
    public static string gachaName => Name(LocaleKey.Currency_gachaName);

    public static string GetFriendshipLevelName(int level) => friendshipLevelName.ElementAtOrDefault(level) ?? "";

    public static string GetFriendshipLevelSprite(int level) => friendshipLevelSprite.ElementAtOrDefault(level) ?? "";

    public static string? GetCorrectIcon(CurrencyType currencyType) => currencyType switch
    {
        CurrencyType.COIN => coinSprite,
        CurrencyType.DIAMOND => diamondSprite,
        CurrencyType.SPARKLE => sparkeSprite,
        CurrencyType.GACHACOIN => gachaSprite,
        _ => null,
    };

    public static Texture? GetCorrectThumbnail(CurrencyType currencyType) => currencyType switch
    {
        CurrencyType.COIN => UIDefaultResources.Instance.coin,
        CurrencyType.DIAMOND => UIDefaultResources.Instance.diamond,
        CurrencyType.SPARKLE => UIDefaultResources.Instance.sparkle,
        CurrencyType.GACHACOIN => UIDefaultResources.Instance.gachaCoin,
        _ => null,
    };

    public static string? GetCurrencyName(CurrencyType currencyType) => currencyType switch
    {
        CurrencyType.COIN => coinName,
        CurrencyType.DIAMOND => diamondName,
        CurrencyType.SPARKLE => sparkeName,
        CurrencyType.GACHACOIN => gachaName,
        _ => null,
    };

    public static CurrencyType GetCurrenctType(UserPropertyTypePb type) => type switch
    {
        UserPropertyTypePb.Sparkle => CurrencyType.SPARKLE,
        UserPropertyTypePb.Diamond => CurrencyType.DIAMOND,
        _ => CurrencyType.COIN,
    };

    static string Name(string key) => FixedText.Of(key,
    [
        LocaleKey.Currency_diamondName, LocaleKey.Currency_coinName,
        LocaleKey.Currency_sparkeName, LocaleKey.Currency_gachaName,
    ]);
}
