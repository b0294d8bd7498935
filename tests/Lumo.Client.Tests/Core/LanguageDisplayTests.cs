using Orvin.Framework.Localization;
using AppContext = Orvin.Framework.AppContext;

namespace Lumo.Client.Tests;

public class LanguageDisplayTests : ClientTest
{
    public LanguageDisplayTests() => new SceneObject("AppContext").Add<AppContext>();

    [Theory]
    [InlineData(LanguageCode.English, 999, "999")]
    [InlineData(LanguageCode.English, 1000, "1K")]
    [InlineData(LanguageCode.English, 12344, "12.34K")]
    [InlineData(LanguageCode.English, 12345, "12.35K")]
    [InlineData(LanguageCode.English, 1125, "1.12K")]
    [InlineData(LanguageCode.English, -5000, "-5000")]
    [InlineData(LanguageCode.English, float.NaN, "NaN")]
    [InlineData(LanguageCode.Danish, 2_500_000, "2.5M")]
    [InlineData(LanguageCode.Chinese, 9999, "9999")]
    [InlineData(LanguageCode.Chinese, 10_000, "1万")]
    [InlineData(LanguageCode.ChineseSimplified, 150_000_000, "1.5亿")]
    public void Numbers_are_shortened_in_the_units_of_the_language(LanguageCode language, float value, string text)
    {
        LocalizationManager.Instance.SetLanguage(language);
        var units = Assets.Load<ExchangeRateConvert>("NumberUnits")!;
        Assert.Equal(text, units.GetConfig(ExchangeRateConvert.ConvertType.Default, value));
    }

    /// <summary>Who buys something small must see what it cost.</summary>
    [Theory]
    [InlineData(LanguageCode.English, 99_999, "99999")]
    [InlineData(LanguageCode.English, 123_400, "123.4K")]
    [InlineData(LanguageCode.Chinese, 99_999, "99999")]
    [InlineData(LanguageCode.Chinese, 123_400, "12.34万")]
    public void Balances_are_exact_until_they_are_large(LanguageCode language, float value, string text)
    {
        LocalizationManager.Instance.SetLanguage(language);
        var units = Assets.Load<ExchangeRateConvert>("NumberUnits")!;
        Assert.Equal(text, units.GetConfig(ExchangeRateConvert.ConvertType.Currency, value));
    }

    [Fact]
    public void A_label_follows_the_font_of_the_language_while_it_shows()
    {
        var (regular, bold) = (Font.ByName("regular"), Font.ByName("bold"));
        var label = new SceneObject("label", rect: true).Add<RichLabel>();
        var switcher = label.Add<DependLanguageChangeFontAsset>();
        switcher.text = label;
        switcher.languageConfig = new() { defaultSetting = { fontAsset = regular } };
        switcher.languageConfig.relativeTables.Add(new() { language = LanguageCode.Chinese, fontAsset = bold });
        LocalizationManager.Instance.SetLanguage(LanguageCode.Chinese);
        Frames();
        Assert.Equal("bold", label.Font!.Name);

        label.Object.Active = false;
        LocalizationManager.Instance.SetLanguage(LanguageCode.English);
        Assert.Same(bold, label.Font);
        label.Object.Active = true;
        Assert.Same(regular, label.Font);
    }
}
