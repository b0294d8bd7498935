using System.Text.RegularExpressions;
using Lumo.Content.Building;

namespace Lumo.Content.Steps;

/// <summary>The locale file of each language, from texts that are complete and agree in their placeholders.</summary>
sealed partial class TextStep : IContentStep
{
    public void Plan(ContentPlan plan)
    {
        var texts = LocaleTexts.Read(plan);
        var keys = new HashSet<string>();
        plan.EachLine(LocaleTexts.KeyTable, line =>
        {
            keys.Add(line[0]);
            if (!texts.ContainsKey(line[0])) throw line.Fault($"{line[0]} has no text");
        });
        foreach (var (key, text) in texts)
        {
            if (Fault(key, text, keys.Contains(key)) is { } reason) plan.Fault(text.Origin, $"{key} {reason}");
        }

        plan.Check(plan["text"], () => DataTexts.Check(plan, texts));
        Write("English", text => text.English);
        Write("Chinese", text => text.Chinese);

        void Write(string language, Func<LocaleText, string> pick)
        {
            var file = new { TextDictionary = texts.ToDictionary(text => text.Key, text => pick(text.Value)) };
            plan.Write(plan["text"], $"resources/Configs/Localization/{language}.bytes", Payload.Json(file));
        }
    }

    static string? Fault(string key, LocaleText text, bool inTable)
    {
        if (!inTable && !key.StartsWith("Common/") && !key.Contains("/Template/"))
        {
            return "is no key of keys.txt and no word of a template";
        }
        if (text.Both.Any(string.IsNullOrWhiteSpace)) return "is empty in one language";
        if (!Placeholders(text.English).SetEquals(Placeholders(text.Chinese)))
        {
            return "has different placeholders in the two languages";
        }
        if (!DataTexts.IsRecord(key) && text.Both.Any(HasStrayBrace)) return "has a brace that is no placeholder";
        return null;
    }

    static bool HasStrayBrace(string text) => Placeholder().Replace(text, "").AsSpan().ContainsAny('{', '}');

    static HashSet<string> Placeholders(string text) => [.. Placeholder().Matches(text).Select(match => match.Value)];

    [GeneratedRegex(@"\{\d\}")]
    private static partial Regex Placeholder();
}
