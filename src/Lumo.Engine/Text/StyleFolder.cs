namespace Lumo.Engine;

/// <summary>
/// The folder of the content that holds what labels need: fonts, and the icons that stand inside texts.
/// </summary>
internal static class StyleFolder
{
    static Dictionary<int, Sprite>? _numbered;

    public static string Path { get; private set; } = "";

    /// <summary>Built content keeps the folder among its resources, the sources beside them.</summary>
    public static void Open(EngineOptions options)
    {
        var built = System.IO.Path.Combine(options.Content, "resources", "style");
        var beside = System.IO.Path.Combine(options.Content, "style");
        var path = options.Style ?? (Directory.Exists(built) ? built : beside);
        if (path != Path) _numbered = null;
        Path = path;
    }

    /// <summary>The icon whose line ends in <c>sprite=N</c>.</summary>
    public static Sprite? InlineSprite(int number) => (_numbered ??= ReadNumbered()).GetValueOrDefault(number);

    static Dictionary<int, Sprite> ReadNumbered()
    {
        var file = System.IO.Path.Combine(Path, "icons.txt");
        var numbered = new Dictionary<int, Sprite>();
        foreach (var line in File.Exists(file) ? TextTable.ReadFile(file) : [])
        {
            if (line.Fields is not [var name, var shapes, _] || !line.Has("sprite")) continue;
            if (int.TryParse(line["sprite"], out var number)) numbered[number] = Sprite.FromIcon(name, shapes);
        }

        return numbered;
    }
}
