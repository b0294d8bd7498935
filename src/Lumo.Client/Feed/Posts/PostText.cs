namespace Lumo.App.UI;

/// <summary>Texts that every view of a post shares.</summary>
static class PostText
{
    const int Large = 10_000;

    /// <summary>Kept, because rows come and go while the user scrolls.</summary>
    static readonly Dictionary<(int Count, LanguageCode Language), string> _counts = [];

    static PostText() => Loop.OnReset(_counts.Clear);

    /// <param name="none">The key of what stands in place of 0.</param>
    public static string Count(int count, string none) => count < 1 ? Locale.GetText(none) : Count(count);

    public static string Count(int count)
    {
        var key = (count, Locale.Language);
        if (!_counts.TryGetValue(key, out var text)) _counts[key] = text = Format(count);
        return text;
    }

    /// <param name="visible">0 everybody, 1 friends, 2 the author.</param>
    public static string Visibility(int visible) => Locale.GetText(visible switch
    {
        0 => LocaleKey.PostCellView_SetData_visibleText_text,
        1 => LocaleKey.PostCellView_SetData_visibleText_text1,
        _ => LocaleKey.PostCellView_SetData_visibleText_text2
    });

    static string Format(int count) => count < Large
        ? $"{count}"
        : UIDefaultResources.Instance.rateConfig.GetConfig(ExchangeRateConvert.ConvertType.Default, count);
}
