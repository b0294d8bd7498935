namespace Lumo.Gallery;

/// <summary>One picture of the gallery: templates and backdrops from back to front.</summary>
sealed record GalleryScreen(string Name, IReadOnlyList<ScreenLayer> Layers);

/// <summary>A template with changes that put it into the state to be shown, or a sample picture.</summary>
sealed record ScreenLayer(string Name, IReadOnlyList<LayerChange> Changes);

/// <summary>
/// Sets an attribute on the objects of a name: on the root for an empty one, on all of them for <c>Nth</c> 0.
/// </summary>
sealed record LayerChange(string? Below, string Object, int Nth, string Attribute, string Value);

/// <summary>Reads "samples/screens.txt".</summary>
static class ScreenList
{
    /// <summary>A word that is in the name of no screen is taken for a template.</summary>
    public static List<GalleryScreen> Choose(string content, IReadOnlyList<string> words)
    {
        var all = TextTable.ReadFile(Path.Combine(content, "samples", "screens.txt")).Select(Screen).ToList();
        return words.Count == 0 ? all : [.. words.SelectMany(Matching).Distinct()];

        List<GalleryScreen> Matching(string word) => all.FindAll(screen => screen.Name.Contains(word)) is [_, ..] found
            ? found
            : [new GalleryScreen(Path.GetFileName(word), [new ScreenLayer(word, [])])];
    }

    static GalleryScreen Screen(TableLine line)
    {
        var layers = line[1].Split(' ', StringSplitOptions.RemoveEmptyEntries);
        return new GalleryScreen(line[0], [.. layers.Select(layer => Layer(layer, line))]);
    }

    static ScreenLayer Layer(string text, TableLine line) => text.TrimEnd(']').Split('[', 2) is [var name, var changes]
        ? new ScreenLayer(name, [.. changes.Split(',').Select(change => Change(change, line))])
        : new ScreenLayer(text, []);

    static LayerChange Change(string text, TableLine line)
    {
        if (text.Split('=', 2) is not [var target, var value] || target.Split('.') is not [var path, var attribute])
            throw line.Fault($"'{text}' is not object.Attribute=value");
        var steps = path.Split('>');
        var numbered = steps[^1].Split('#');
        var nth = numbered.Length > 1 ? line.Parse<int>(numbered[1]) : 0;
        var below = steps.Length > 1 ? steps[0] : null;
        return new LayerChange(below, numbered[0], nth, attribute, value.Replace('_', ' ').Replace('~', '_'));
    }
}
