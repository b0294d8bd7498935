namespace Lumo.Content.Steps.Worlds;

/// <summary>
/// What the layout of a map says besides its looks. Its other lines are for the scripts in "art/maps", which make the
/// model.
/// </summary>
sealed class MapLayout(string file)
{
    readonly List<TableLine> _lines = [.. TextTable.ReadFile(file).Select(Words)];

    /// <summary>The lines that begin with this word.</summary>
    public IEnumerable<TableLine> this[string word] => _lines.Where(line => line[0] == word);

    /// <summary>The lines of what people use. Only their kinds begin with a capital, and only they have an id.</summary>
    public IEnumerable<TableLine> Things =>
        _lines.Where(line => char.IsUpper(line[0][0]) || (line[0] != "map" && line.Has("id")));

    public TableLine Only(string word) =>
        this[word].SingleOrDefault() ?? throw new FormatException($"there must be one line '{word}'");

    /// <summary>The values of a line as its fields; those with names come last, as in tables.</summary>
    static TableLine Words(TableLine line)
    {
        if (line.Fields.Length > 1) return line;
        var named = line[0].Split(' ', StringSplitOptions.RemoveEmptyEntries).ToLookup(word => word.Contains('='));
        return line with { Fields = [.. named[false], string.Join(' ', named[true])] };
    }
}
