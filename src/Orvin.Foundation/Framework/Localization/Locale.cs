namespace Orvin.Framework.Localization;

/// <summary>
/// The short way to a text in the current language: <c>Locale.GetText(LocaleKey.X, count)</c>. Without an application
/// context every text is empty.
/// </summary>
public static class Locale
{
    public static LanguageCode Language => Manager?.CurrentLanguage ?? LanguageCode.Unknown;

    static LocalizationManager? Manager => LocalizationManager.Instance;

    /// <summary>Of the keys of texts that belong together: KEY, KEY1, KEY2 ...</summary>
    public static string KeyAt(string first, int index) => index == 0 ? first : $"{first}{index}";

    public static string GetText(string key) => Manager?.GetText(key) ?? "";

    public static string GetText<T1>(string key, T1 a) => Manager?.GetText(key, a) ?? "";

    public static string GetText<T1, T2>(string key, T1 a, T2 b) => Manager?.GetText(key, a, b) ?? "";

    public static string GetText<T1, T2, T3>(string key, T1 a, T2 b, T3 c) => Manager?.GetText(key, a, b, c) ?? "";

    public static string GetText<T1, T2, T3, T4>(string key, T1 a, T2 b, T3 c, T4 d) =>
        Manager?.GetText(key, a, b, c, d) ?? "";

    public static string GetText<T1, T2, T3, T4, T5>(string key, T1 a, T2 b, T3 c, T4 d, T5 e) =>
        Manager?.GetText(key, a, b, c, d, e) ?? "";

    public static string GetText<T1, T2, T3, T4, T5, T6>(string key, T1 a, T2 b, T3 c, T4 d, T5 e, T6 f) =>
        Manager?.GetText(key, a, b, c, d, e, f) ?? "";

    public static string GetText<T1, T2, T3, T4, T5, T6, T7>(string key, T1 a, T2 b, T3 c, T4 d, T5 e, T6 f, T7 g) =>
        Manager?.GetText(key, a, b, c, d, e, f, g) ?? "";

    public static string GetText<T1, T2, T3, T4, T5, T6, T7, T8>(
        string key, T1 a, T2 b, T3 c, T4 d, T5 e, T6 f, T7 g, T8 h) =>
        Manager?.GetText(key, a, b, c, d, e, f, g, h) ?? "";
}
