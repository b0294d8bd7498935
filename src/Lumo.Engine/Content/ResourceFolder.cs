namespace Lumo.Engine;

/// <summary>
/// The files that <see cref="Assets"/> reads, listed once. Built content has them all below "resources"; in the sources
/// "scenes", "style" and "shaders" lie beside it. Both give the same paths.
/// </summary>
internal sealed class ResourceFolder
{
    const string Parts = "UIParts/";

    static readonly string[] Beside = ["scenes", "style", "shaders"];

    readonly Dictionary<string, List<string>> _files = [];
    readonly Dictionary<string, string> _paths = [];
    readonly Dictionary<string, MarkupFile> _markup = [];

    public ResourceFolder(string content)
    {
        Content = Path.GetFullPath(content == "" ? AppContext.BaseDirectory : content);
        IsSource = Directory.Exists(Path.Combine(Content, "style"));
        List("resources");
        foreach (var name in Beside) List(name);
    }

    public string Content { get; }

    public bool IsSource { get; }

    public StyleSheet Style
    {
        get
        {
            if (field != null) return field;
            var faults = new Faults();
            field = new StyleSheet(Markup("style/style", faults));
            faults.Log();
            return field;
        }
    }

    /// <summary>The shapes of the icons by name.</summary>
    public Dictionary<string, string> Icons => field ??= Files("style/icons")
        .SelectMany(TextTable.ReadFile)
        .Where(line => line.Fields.Length > 1)
        .DistinctBy(line => line[0])
        .ToDictionary(line => line[0], line => line[1]);

    /// <summary>The files of a resource path, one for each extension.</summary>
    public IReadOnlyList<string> Files(string path) => _files.GetValueOrDefault(path) ?? [];

    /// <summary>
    /// The path of a resource that is given by its path or by its file name alone; parts do not count.
    /// </summary>
    public string? PathOf(string name) => _files.ContainsKey(name) ? name : _paths.GetValueOrDefault(name);

    public string? PartPath(string name) => _files.ContainsKey(Parts + name) ? Parts + name : null;

    /// <summary>The resource path that a file of this content has.</summary>
    public string PathOfFile(string file)
    {
        var path = Path.ChangeExtension(Origin(file), null);
        return path.StartsWith("resources/", StringComparison.Ordinal) ? path["resources/".Length..] : path;
    }

    /// <summary>How messages name a file.</summary>
    public string Origin(string file) => Path.GetRelativePath(Content, file).Replace('\\', '/');

    /// <summary>Any thread.</summary>
    public AssetFile Read(string file) =>
        new(Path.GetFileNameWithoutExtension(file), Origin(file), File.ReadAllBytes(file));

    public MarkupFile? Markup(string path, Faults faults)
    {
        if (_markup.TryGetValue(path, out var known)) return known;
        if (Files(path).FirstOrDefault(IsXml) is not { } file) return null;
        try
        {
            return MarkupFile.Parse(Read(file), faults) is { } parsed ? _markup[path] = parsed : null;
        }
        catch (Exception e) when (SafeFile.IsFileError(e))
        {
            faults.Add(new SourceLine(Origin(file), 1), e.Message);
            return null;
        }
    }

    public static bool IsXml(string file) => file.EndsWith(".xml", StringComparison.Ordinal);

    void List(string name)
    {
        var folder = Path.Combine(Content, name);
        if (!Directory.Exists(folder)) return;
        foreach (var file in Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories))
        {
            var path = PathOfFile(file);
            if (!_files.TryGetValue(path, out var files)) _files[path] = files = [];
            files.Add(file);
            if (!path.StartsWith(Parts, StringComparison.Ordinal)) _paths.TryAdd(Path.GetFileName(path), path);
        }
    }
}
