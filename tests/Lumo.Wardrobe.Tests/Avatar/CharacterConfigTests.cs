using System.Text.Json;
using Lumo.Character;
using static Lumo.Character.CharacterAssetInfoBase;

namespace Lumo.Client.Tests;

public class CharacterConfigTests : ClientTest
{
    [Fact]
    public void The_stored_form_has_every_field_and_names_its_slots()
    {
        var config = new CharacterConfig { bodyParameters = [0.33f, 1], headParameters = [] };
        config.singleUseAssets[AssetTypeKey.clothesTop] = new("tee") { config = [new("a/b/c", "1")] };

        Assert.Equal(
            """
            {"referenceId":null,"bodyAsset":null,"headAsset":null,"bodyParameters":[0.33,1],"headParameters":[],
            "singleUseAssets":{"clothesTop":{"assetName":"tee","config":[{"key":"a/b/c","value":"1","pid":null}]}},
            "accessoriesAssets":[],"characterName":null,"isDisableHairBack":false}
            """.ReplaceLineEndings(""),
            JsonText.Write(config));
    }

    [Fact]
    public void Reading_takes_slot_numbers_and_keeps_the_defaults_of_what_is_absent()
    {
        var config =
            Read("""{"singleUseAssets":{"9":{"config":null},"hairBack":{}},"accessoriesAssets":null,"x":[{}]}""");

        Assert.Equal([AssetTypeKey.clothesTop, AssetTypeKey.hairBack], config.singleUseAssets.Keys);
        Assert.Empty(config.singleUseAssets[AssetTypeKey.clothesTop].config);
        Assert.Empty(config.accessoriesAssets);
        Assert.Equal([0.6f, 1, 0, 0, 0, 1, 1, 0.6f, 0, 0.5f, 0.33f, 0.33f, 0.83f], config.bodyParameters[43..]);
        Assert.Equal(Enumerable.Repeat(0.6f, 52), config.headParameters);
    }

    [Fact]
    public void Somebody_elses_avatar_cannot_have_everything_loaded_that_there_is()
    {
        var config = new CharacterConfig { bodyAsset = new("body") };
        for (var i = 0; i < 900; i++)
        {
            config.bodyAsset.config.Add(new("a/b/pattern", $"{i}"));
            config.accessoriesAssets.Add(new($"map{i}"));
        }

        var read = Read(JsonText.Write(config));
        Assert.Equal(("0", 32), (Assert.Single(read.bodyAsset!.config).value, read.accessoriesAssets.Count));
    }

    [Theory]
    [InlineData("""{"singleUseAssets":{"wings":{}}}""")]
    [InlineData("""{"singleUseAssets":{"clothesTop":{},"9":{}}}""")]
    [InlineData("""{"singleUseAssets":[]}""")]
    [InlineData("""{"bodyParameters":[1""")]
    public void A_broken_text_gives_no_record(string text) => Assert.ThrowsAny<JsonException>(() => Read(text));

    [Theory]
    [InlineData(44, 56)]
    [InlineData(59, 59)]
    [InlineData(70, 59)]
    public void A_duplicate_has_a_value_for_every_slider_and_loses_none(int stored, int copied)
    {
        var copy = new CharacterConfig { bodyParameters = [.. Enumerable.Repeat(0.1f, stored)] }.DuplicateConfig();

        Assert.Equal(copied, copy.bodyParameters.Length);
        Assert.Equal(Math.Min(stored, copied), copy.bodyParameters.Count(value => value == 0.1f));
    }

    [Fact]
    public void A_duplicate_shares_nothing_with_its_source()
    {
        var source = TestAvatars.Outfit(TestAvatars.Starters[1]);
        source.isDisableHairBack = true;
        var (text, copy) = (JsonText.Write(source), source.DuplicateConfig());
        Assert.Equal(text, JsonText.Write(copy));

        copy.bodyAsset!.config[0].value = "0";
        copy.headParameters[0] = copy.bodyParameters[0] = 9;
        copy.singleUseAssets[AssetTypeKey.clothesTop].ChangeConfigEntry("new", "1");
        copy.FindAccessoryAssetConfigByName(source.accessoriesAssets[0].assetName!.ToUpperInvariant())!.assetName =
            "other";
        Assert.Equal(text, JsonText.Write(source));
    }

    [Theory]
    [InlineData("FF8000", "FF8000FF")]
    [InlineData("##ff800040", "FF800040")]
    [InlineData("f80", "FF8800FF")]
    [InlineData(""" {"r":2,"g":1,"b":0.5,"a":1}""", """{"r":2,"g":1,"b":0.5,"a":1}""")]
    [InlineData("""{"r":1,"g":-3}""", "FF000000")]
    [InlineData("FF800", null)]
    [InlineData(" #FF8000", null)]
    [InlineData("{r", null)]
    public void Colours_are_hexadecimal_unless_brighter_than_white(string text, string? written) => Assert.Equal(
        written, ColorUtility.GetColorFromValue(text, out var colour) ? ColorUtility.GetColorValue(colour) : null);

    static CharacterConfig Read(string text) => JsonText.Read<CharacterConfig>(text)!;
}
