using Lumo.Content.Building;

namespace Lumo.Content.Steps;

/// <summary>One text in both languages, and where it is written.</summary>
sealed record LocaleText(Origin Origin, string English, string Chinese)
{
    public string[] Both => [English, Chinese];
}

/// <summary>
/// Reads the files of text/: a key, then one indented line "English | 中文" for the key itself and for each of its
/// numbers 1, 2, 3 ... "= Other/key" repeats another text; quotes keep blanks at the ends.
/// </summary>
static class LocaleTexts
{
    public const string KeyTable = "text/keys.txt";

    public static SortedDictionary<string, LocaleText> Read(ContentPlan plan)
    {
        var written = new Dictionary<string, (Origin Origin, string Text)>();
        foreach (var file in plan.Files("text", "*.txt").Where(file => file != plan[KeyTable]))
        {
            foreach (var (key, origin, text) in Entries(plan, file))
            {
                if (!written.TryAdd(key, (origin, text)))
                {
                    plan.Fault(origin, $"{key} already stands in {written[key].Origin}");
                }
            }
        }

        var texts = new SortedDictionary<string, LocaleText>(StringComparer.Ordinal);
        foreach (var (key, (origin, text)) in written) plan.Try(origin, () => texts[key] = Resolve(origin, text));
        return texts;

        LocaleText Resolve(Origin origin, string text)
        {
            for (var hops = 0; text.StartsWith("= "); hops++)
            {
                if (hops == written.Count) throw origin.Fault("the references go round in a circle");
                text = written.TryGetValue(text[2..], out var other)
                    ? other.Text
                    : throw origin.Fault($"there is no text {text[2..]}");
            }
            return TextTable.SplitFields(text) is [var english, var chinese]
                ? new LocaleText(origin, Unquote(english), Unquote(chinese))
                : throw origin.Fault("expected \"English | 中文\"");
        }
    }

    static IEnumerable<(string Key, Origin Origin, string Text)> Entries(ContentPlan plan, string file)
    {
        var lines = File.ReadLines(file).Select((text, index) => (Text: text, Origin: new Origin(file, index + 1)))
            .Where(line => line.Text.Trim() != "" && line.Text[0] != '#').ToList();
        string? key = null;
        var number = 0;
        for (var i = 0; i < lines.Count; i++)
        {
            var (text, origin) = lines[i];
            if (text[0] != ' ')
            {
                (key, number) = (text.Trim(), 0);
                if (i + 1 == lines.Count || lines[i + 1].Text[0] != ' ') plan.Fault(origin, $"{key} has no text");
            }
            else if (key == null)
            {
                plan.Fault(origin, "a text before the first key");
            }
            else
            {
                yield return (number == 0 ? key : key + number, origin, text.Trim());
                number++;
            }
        }
    }

    static string Unquote(string text) => text is ['"', _, .., '"'] ? text[1..^1] : text;
}
