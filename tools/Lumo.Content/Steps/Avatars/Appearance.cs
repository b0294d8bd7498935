using System.Text.RegularExpressions;
using Lumo.Content.Building;

namespace Lumo.Content.Steps.Avatars;

/// <summary>The list of properties.txt, checked against the shaders and the lists that it names.</summary>
sealed partial class Appearance
{
    public const string Table = "avatar/properties.txt";

    /// <summary>The words of the table and the entry types that they stand for.</summary>
    public static readonly Dictionary<string, string> Types = new()
    {
        ["number"] = "type_float",
        ["colour"] = "type_color",
        ["texture"] = "type_texture_name",
        ["switch"] = "type_bool",
        ["scaleX"] = "type_texture_scale_x",
        ["scaleY"] = "type_texture_scale_y",
        ["offsetX"] = "type_texture_offset_x",
        ["offsetY"] = "type_texture_offset_y",
    };

    readonly Dictionary<string, Surface> _surfaces = [];
    readonly List<TableLine> _lines = [];
    readonly Dictionary<string, string> _firstPatterns;

    /// <param name="firstPatterns">The first pattern of each pattern list.</param>
    public Appearance(ContentPlan plan, Dictionary<string, string> firstPatterns, ICollection<string> colourLists)
    {
        _firstPatterns = firstPatterns;
        plan.EachLine(Table, line =>
        {
            if (line[0] == "surface")
            {
                _surfaces[line[1]] = ReadSurface(plan, line);
                return;
            }

            var known = line[1] switch
            {
                "texture" => firstPatterns.ContainsKey(line["list"]),
                "colour" => colourLists.Contains(line["list"]),
                _ => Types.ContainsKey(line[1]) ? true : throw line.Fault($"there is no type {line[1]}"),
            };
            _lines.Add(known ? line : throw line.Fault($"there is no list {line["list"]}"));
        });
    }

    /// <summary>The entries of a body, a head, or the part of a line; in the order of the table.</summary>
    public List<AppearanceEntry> Of(string family, bool male, Part? part = null) =>
    [
        .. from line in _lines
           from word in Words(line, part)
           from letter in line[2].Replace("$", word).Split(' ')
           let surface = _surfaces.GetValueOrDefault(letter) ?? throw line.Fault($"there is no surface {letter}")
           where surface.Family == family
           select Entry(line, word, surface, male, Default(line, word, male, part)),
    ];

    /// <summary>"#RRGGBB" as the value text of a colour.</summary>
    public static string Opaque(string colour) => colour.TrimStart('#').ToUpperInvariant() + "FF";

    static Surface ReadSurface(ContentPlan plan, TableLine line)
    {
        if (line[4].Split('/') is not [var renderer, var material]) throw line.Fault("expected renderer/material");
        var declarations = Declaration().Matches(File.ReadAllText(plan[$"shaders/{line[3]}.glsl"]));
        return new(line[2], renderer, material, [.. declarations.Select(match => match.Groups[1].Value)]);
    }

    static AppearanceEntry Entry(TableLine line, string word, Surface surface, bool male, string value)
    {
        var property = line[3].Replace("$", word);
        var isDeclared = surface.Properties.Contains(property.Split(':')[0]);
        if (!isDeclared) throw line.Fault($"the shader has no property {property}");

        var material = surface.Material.Replace("*", male ? "Cm" : "Cf");
        return new(line, line[0].Replace("$", word), surface.Renderer, material, property, value);
    }

    static IEnumerable<string> Words(TableLine line, Part? part) => line.Text("for") switch
    {
        "colours" => UpTo(part?.Words("colours").Length ?? 0),
        "patterns" => UpTo(part?["patterns"] is { Length: > 0 } count ? int.Parse(count) : 0),
        var words => words.Split(','),
    };

    static IEnumerable<string> UpTo(int count) => Enumerable.Range(1, count).Select(number => number.ToString());

    string Default(TableLine line, string word, bool male, Part? part) =>
        (male ? line.Text("male", line[4]) : line[4]) switch
        {
            "-" => "",
            "first" => _firstPatterns[line["list"]],
            "line" when line[1] == "colour" => Opaque(part!.Words("colours")[int.Parse(word) - 1]),
            "line" => part!.Words("pattern").ElementAtOrDefault(int.Parse(word) - 1) ?? "",
            var value => value,
        };

    [GeneratedRegex(@"^//: (\w+)", RegexOptions.Multiline)]
    private static partial Regex Declaration();

    sealed record Surface(string Family, string Renderer, string Material, HashSet<string> Properties);
}
