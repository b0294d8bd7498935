/*
 * Maps language tags to LanguageCode values. FromTag lowers and splits the tag, tries the special
 * cases for script, region and related languages first, and only then looks the first part up in
 * Tags. The position found is cast to the enum, so Tags and LanguageCode must keep the same order:
 * "de_DE.UTF-8" gives "de", index 15. A tag that matches nothing gives Unknown.
 */
namespace Orvin.Framework.Localization;

public static class LanguageCodes
{
    /// <summary>ISO 639-1, in the order of <see cref="LanguageCode"/>.</summary>
    static readonly string[] Tags =
    [
        "af", "ar", "eu", "be", "bg", "ca", "zh", "cs", "da", "nl", "en", "et", "fo", "fi", "fr", "de", "el", "he",
        "hu", "is", "id", "it", "ja", "ko", "lv", "lt", "no", "pl", "pt", "ro", "ru", "sh", "sk", "sl", "es", "sv",
        "th", "tr", "uk", "vi",
    ];

    /// <summary>The language of the device.</summary>
    public static LanguageCode System => FromTag(Device.Facts.Language);

    /// <summary>Reads forms such as "en", "zh-Hant" and "de_DE.UTF-8".</summary>
    public static LanguageCode FromTag(string tag) => tag.ToLowerInvariant().Split('-', '_', '.') switch
    {
        ["zh", "hant" or "tw" or "hk" or "mo", ..] => LanguageCode.ChineseTraditional,
        ["zh", "hans" or "cn" or "sg", ..] => LanguageCode.ChineseSimplified,
        ["nb" or "nn", ..] => LanguageCode.Norwegian,
        ["sr" or "hr" or "bs", ..] => LanguageCode.SerboCroatian,
        [var language, ..] when Array.IndexOf(Tags, language) is >= 0 and var index => (LanguageCode)index,
        _ => LanguageCode.Unknown,
    };
}
