namespace Lumo.App.Data;

/// <summary>Texts that keep the language in which they were first asked for.</summary>
static class FixedText
{
    static readonly Dictionary<string, string> _texts = [];

    static FixedText() => Loop.OnReset(_texts.Clear);

    /// <summary>The texts of a group are all looked up at once, so they share one language.</summary>
    public static string Of(string key, ReadOnlySpan<string> group)
    {
        if (_texts.TryGetValue(key, out var text)) return text;
        foreach (var member in group) _texts[member] = Locale.GetText(member);
        return _texts[key];
    }
}
