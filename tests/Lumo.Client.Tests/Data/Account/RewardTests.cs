/*
 * Tests how reward payloads become display items and account changes, together with the asset
 * filters, amount texts and currency names that go with them. No user is signed in, so balances
 * start at 0 and any credit is visible. The parsing methods differ in what they apply, what they
 * show and whether they return null or an empty list; each test sets those differences side by
 * side.
 */
using System.Text.Json.Nodes;
using Com.Orvin.Protobuf.User;
using Lumo.App.Data;
using Orvin.Framework.Localization;

namespace Lumo.Client.Tests;

public class RewardTests : ClientTest
{
    /// <summary>
    /// The consumable stands first because the readers treat it differently: ReceiveRewards leaves
    /// it out, and GetDisplayItemsFromPurchaseResultV1 shows it.
    /// </summary>
    const string Mixed = """
        [{"type":"consumable","data":{"displayName":"Card","thumbnail":"card.png"}},
         {"type":"coin","data":{"amount":10}},
         {"type":"asset","data":{"assetName":"hat","thumbnail":"hat.png"}}, {"type":"diamond","data":{"amount":2}}]
        """;

    public RewardTests() => LoadDemo();

    static DataManager Data => DataManager.Instance;

    static JsonArray List(string json) => JsonNode.Parse(json)!.AsArray();

    static string Icons(DataManager.UserItemDisplay[]? items) =>
        string.Join(' ', items!.Select(item => $"{item.count}x{item.icon}"));

    [Fact]
    public void Only_applying_changes_the_account()
    {
        var entries = List("""
            [3, {"data":{}}, {"type":"coin"}, {"type":"Coin","data":{"amount":10}},
             {"type":"asset","data":{"assetName":"free"}}]
            """);
        Data.defaultItems.Add("free");

        // Entries that aren't objects, or lack a type or data, are skipped, and "Coin" is read as
        // "coin". Plain parsing lists the free asset but credits nothing.
        Assert.Equal(["coin", "asset"], Data.ParsePayloadList(entries)!.Select(item => item.type));
        Assert.Equal(0, Data.GetUserCoinsCount());
        // Applying drops the asset named in defaultItems, since everyone has it, so it is neither
        // listed nor added to the owned items.
        Assert.Equal(["coin"], Data.ParseAndAddPayloadList(entries)!.Select(item => item.type));
        Assert.Equal((10, 0), (Data.GetUserCoinsCount(), Data.userOwnedItems.Count));

        // Entries are applied one after another, so the coin before the unreadable diamond stays
        // credited, 10 + 1 = 11, although the result is null. Null therefore doesn't mean that
        // nothing changed.
        Assert.Null(Data.ParseAndAddPayloadList(
            List("""[{"type":"coin","data":{"amount":1}}, {"type":"diamond","data":{}}]""")));
        Assert.Equal((11, 0), (Data.GetUserCoinsCount(), Data.GetUserDiamondsCount()));
        Assert.All(["", "{oh", "[]", "null", """{"payloadList":[]}"""],
            (string text) => Assert.Null(Data.ReceiveRewards(text)));
    }

    [Fact]
    public void Positions_count_the_entries_that_were_read()
    {
        (string Positions, string Shown)[] cases =
        [
            ("", "10xcoin 1xhat.png 2xdiamond"), (",a,-1", "10xcoin 1xhat.png 2xdiamond"),
            ("1", "1xhat.png"), ("2,0,9", "10xcoin 2xdiamond"),
        ];
        // The skipped consumable has no position, so 0 is the coin, 1 the hat and 2 the diamond.
        // Position 9 is ignored, the payload order is kept, and a text without a usable position
        // shows everything.
        foreach (var (positions, shown) in cases)
        {
            Assert.Equal(shown,
                Icons(Data.ReceiveRewards($$"""{"payloadThumbnailIndex":"{{positions}}","payloadList":{{Mixed}}}""")));
        }
    }

    [Fact]
    public void Cash_purchases_show_currencies_and_awards_show_everything()
    {
        // Keeps the coin and the diamond and leaves out the hat and the card. Unlike
        // ReceiveRewards, this method answers unreadable text with an empty list.
        var cash = Data.GetDisplayItemsFromPurchaseResult($$"""{"payloadList":{{Mixed}}}""");
        Assert.Equal([(CurrencyType.COIN, Currency.coinName), (CurrencyType.DIAMOND, Currency.diamondName)],
            cash.Select(item => (item.currencyType, item.displayName!)));
        Assert.All(cash, item => Assert.Equal(ItemType.Currency, item.itemType));
        Assert.All(["", "{oh", "{}", """{"payloadList":null}"""],
            (string text) => Assert.Empty(Data.GetDisplayItemsFromPurchaseResult(text)));

        Assert.Equal("1xcard.png 10xcoin 1xhat.png 2xdiamond",
            Icons(Data.GetDisplayItemsFromPurchaseResultV1(List(Mixed))));
        Assert.Equal("4xcoin", Icons(Data.GetDisplayItemsFromPurchaseResultV1(
            List("""[{"type":"coin","data":{"amount":4}}, {"type":"coin"}]"""))));
        // The display methods credit nothing, whatever they list.
        Assert.Equal(0, Data.GetUserCoinsCount());
    }

    [Fact]
    public void Filters_keep_what_is_free_or_owned()
    {
        Data.ParseAndAddPayloadList(List(Mixed));
        Data.defaultItems.Add("free");
        List<string> names = ["x", "y", "HAT", "free", "z"];
        // Both lists are built before filtering, because FilterItemList shortens the list it is
        // given.
        var configs = names.ConvertAll(name => new Lumo.App.Config.AssetConfig { AssetName = name });
        var assets = names.ConvertAll(name => new ProduceAssetModel { assetAddress = name, isDefault = name == "z" });
        // The first category has no assets set, which the filter must bear; it also stays in the
        // list, so index 1 is still right below.
        List<ProduceHeaderModel> categories = [new(), new() { assetList = assets }];

        Data.FilterItemList(names);
        Data.FilterItemList(configs);
        Data.FilterItemList(categories);

        Assert.Equal(["HAT", "free"], names);
        Assert.Equal(names, configs.Select(config => config.AssetName));
        // Here an asset counts as free by its own isDefault flag: "z" stays and "free" goes,
        // though defaultItems contains it. "HAT" stays because "hat" is owned.
        Assert.Equal(["HAT", "z"], categories[1].assetList!.Select(asset => asset.assetAddress));
    }

    [Fact]
    public void Amounts_are_written_in_hundredths_or_plain()
    {
        Assert.Equal(["￥12.34", "￥0.05", "￥0.50", "￥0.00", "￥3.00", "￥12.05"],
            new ulong[] { 1234, 5, 50, 0, 300, 1205 }.Select(amount => Data.DisposeAmount(amount, "￥")));
        // The first flag chooses hundredths and the second whether a zero is written, so 0 gives
        // ￥0.00, nothing, ￥0 and nothing.
        Assert.Equal(["￥0.00", "", "￥0", ""],
            new[] { (true, true), (true, false), (false, true), (false, false) }
                .Select(form => Data.DisposeAmount(0, form.Item1, form.Item2, "￥")));
    }

    [Fact]
    public void Currencies_and_levels_have_their_names_and_pictures()
    {
        int[] levels = [-1, 0, 1, 10, 11];
        // Levels 0 to 10 have names, but pictures begin at level 1: the sprite number is 3184 plus
        // the level, up to 3194.
        Assert.Equal(["", "R0", "R1", "R10", ""], levels.Select(Currency.GetFriendshipLevelName));
        Assert.Equal(["", "", "<sprite=3185>", "<sprite=3194>", ""], levels.Select(Currency.GetFriendshipLevelSprite));
        Assert.Equal(CurrencyType.COIN, Currency.GetCurrenctType(UserPropertyTypePb.Unknown));
        Assert.Equal((null, null),
            (Currency.GetCorrectIcon(CurrencyType.NONE), Currency.GetCurrencyName(CurrencyType.NONE)));

        // Leaves out the first value, NONE, which has neither icon nor name. The other four must
        // be told apart by name and by picture.
        var currencies = Enum.GetValues<CurrencyType>()[1..];
        Assert.Equal(4, currencies.Select(Currency.GetCurrencyName).Distinct().Count(name => !name!.Contains('/')));
        Assert.Equal(4, currencies.Select(Currency.GetCorrectThumbnail).Distinct().Count(picture => picture));
    }

    [Fact]
    public void The_choosers_keys_outlast_a_change_of_language()
    {
        var english = Locale.GetText(LocaleKey.MusicPanel_InitFirstList_tabs_FindPart_TabDataSource_the_tabName);
        // Reading one key fixes the whole set in the current language. Without this read, music
        // would first be set after the change and come out in Chinese.
        _ = CurrentCellData.background;
        LocalizationManager.Instance.SetLanguage(LanguageCode.Chinese);

        Assert.Equal(english, CurrentCellData.music);
        string[] keys =
        [
            CurrentCellData.background, CurrentCellData.effect, CurrentCellData.shot,
            CurrentCellData.motion, CurrentCellData.music, CurrentCellData.interaction,
        ];
        // They serve as keys, so two equal texts would make two choices one.
        Assert.Distinct(keys);
    }
}
