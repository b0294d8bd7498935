using Orvin.Framework.Localization;
using AppContext = Orvin.Framework.AppContext;

namespace Lumo.Client.Tests;

public class LocaleKeyTests : ClientTest
{
    static readonly string[] Keys =
        [.. typeof(LocaleKey).GetFields().Select(field => (string)field.GetRawConstantValue()!)];

    public LocaleKeyTests() => new SceneObject("AppContext").Add<AppContext>();

    [Fact]
    public void Every_key_has_an_English_and_a_Chinese_text()
    {
        var english = TextsIn(LanguageCode.English);
        var chinese = TextsIn(LanguageCode.Chinese);

        Assert.True(Keys.Length >= 1199, $"Only {Keys.Length} keys are left.");
        Assert.DoesNotContain(Keys, key => string.IsNullOrWhiteSpace(english[key]));
        Assert.DoesNotContain(Keys, key => string.IsNullOrWhiteSpace(chinese[key]));

        // Values for statistics are never shown and are the same in both languages.
        Assert.DoesNotContain(Keys, key => !key.Contains("/LogEvent") && HasChinese(english[key]));
        Assert.True(chinese.Values.Count(HasChinese) > Keys.Length * 0.9, "The Chinese texts are not Chinese.");
    }

    static bool HasChinese(string text) => text.AsSpan().ContainsAnyInRange('\u4E00', '\u9FFF');

    static Dictionary<string, string> TextsIn(LanguageCode language)
    {
        LocalizationManager.Instance.SetLanguage(language);
        return Keys.ToDictionary(key => key, LocalizationManager.Instance.GetRawText);
    }
}
