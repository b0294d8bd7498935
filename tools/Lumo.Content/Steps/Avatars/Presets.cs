using System.Xml.Linq;
using static Lumo.Content.Steps.Avatars.Markup;

namespace Lumo.Content.Steps.Avatars;

/// <summary>Makes the record of a line of presets.txt.</summary>
sealed class Presets(IReadOnlyDictionary<string, Part> parts, Appearance appearance, ShapeTables shapes)
{
    static readonly string[] HairColours = ["pid_mainhair_color", "pid_starthair_color", "pid_endhair_color"];

    // What a preset of these lists takes off unless it brings its own. Accessories would else pile up from one to the next.
    static readonly Dictionary<string, string[]> Replaces = new()
    {
        ["hair"] = ["hairSide", "hairOver"],
        ["suit"] = ["clothesBottom", "clothesSocks", "clothesShoes", "clothesGloves", "clothesCoat", Part.Accessory],
    };

    /// <summary>A suit wears garments, so it is made once for each body.</summary>
    public static string Asset(TableLine line, bool male) =>
        line[1] != "suit" ? line[0] : (male ? "cm_" : "cf_") + line[0];

    /// <summary>The patterns that the line names.</summary>
    public static IEnumerable<string> Patterns(TableLine line) =>
        Words(line).Values.Where(value => value.StartsWith("pat_"));

    /// <summary>The bodies in whose lists it stands.</summary>
    public static int Offered(TableLine line) => Words(line).GetValueOrDefault("for", "both") switch
    {
        "female" => 1,
        "male" => 2,
        "both" => 3,
        var word => throw line.Fault($"there is no body {word}"),
    };

    /// <summary>The parts that must be owned.</summary>
    public string[] Pieces(TableLine line) =>
        [.. Worn(line).Select(piece => piece.Part).Where(part => !part.IsFree).Select(part => part.Name)];

    public XElement Record(TableLine line, bool male)
    {
        var words = Words(line);
        var values = AppearanceValues(words);
        var worn = Worn(line);
        var takenOff = Replaces.GetValueOrDefault(line[1], [])
            .Except(worn.Select(piece => piece.Part.Type).Where(type => type != Part.Accessory));

        var record = Element("CharacterPreset", ("presetName", line[2]), ("unsetSingleUseAssets", List(takenOff)));
        record.Add(Sliders(line, words));
        if (worn.Count == 0 && values.Count > 0)
        {
            record.Add(new XElement("headConfig", Config(line, appearance.Of("head", male), values)));
        }
        return record.With(
            from piece in worn
            let entries = appearance.Of(piece.Part.Family, male, piece.Part)
            let all = values.Concat(Colours(piece.Part, piece.Colours)).DistinctBy(value => value.Key).ToDictionary()
            select Element(piece.Part.Type == Part.Accessory ? "accessoriesAssets" : "singleUseAssets",
                ("assetName", piece.Part.Asset(male))).With(Config(line, entries, all)));
    }

    // "$" in an id stands for both sides.
    static Dictionary<string, string> AppearanceValues(Dictionary<string, string> words) =>
        (from word in words
         where word.Key.StartsWith("pid_")
         from side in "LR"
         select (word.Key.Replace('$', side), word.Value)).Distinct().ToDictionary();

    static Dictionary<string, string> Words(TableLine line) => line[4].Split(' ').Select(word => word.Split('=', 2))
        .ToDictionary(pair => pair[0],
            pair => pair.Length == 2 ? pair[1] : throw line.Fault($"'{pair[0]}' has no value"));

    static IEnumerable<KeyValuePair<string, string>> Colours(Part part, string[] colours) => part.IsHair
        ? from colour in colours.Take(1)
          from id in HairColours
          select KeyValuePair.Create(id, Appearance.Opaque(colour))
        : colours.Select((colour, i) => KeyValuePair.Create($"pid_clothes_color{i + 1}", Appearance.Opaque(colour)));

    static List<XElement> Config(TableLine line, List<AppearanceEntry> entries, Dictionary<string, string> values)
    {
        var unknown = values.Keys.Except(entries.Select(entry => entry.Id)).FirstOrDefault();
        if (unknown != null) throw line.Fault($"{unknown} is no entry of what this preset changes");

        return entries.FindAll(entry => values.ContainsKey(entry.Id))
            .ConvertAll(entry => Element("config", ("key", entry.Key), ("value", values[entry.Id])));
    }

    List<(Part Part, string[] Colours)> Worn(TableLine line) =>
    [
        .. from word in Words(line).GetValueOrDefault("wear", "").Split('+', StringSplitOptions.RemoveEmptyEntries)
           let names = word.Split(':', ',')
           select (parts.GetValueOrDefault(names[0]) ?? throw line.Fault($"there is no part {names[0]}"), names[1..]),
    ];

    List<XElement> Sliders(TableLine line, Dictionary<string, string> words)
    {
        var region = shapes.Sliders.Where(slider => slider.Region == line[1]).ToList();
        var named = words.Keys.Where(key => char.IsDigit(key[0]));
        if (named.Except(region.Select(slider => slider.Index.ToString())).FirstOrDefault() is { } foreign)
        {
            throw line.Fault($"slider {foreign} does not belong to {line[1]}");
        }

        return region.ConvertAll(slider =>
        {
            var value = words.TryGetValue(slider.Index.ToString(), out var text)
                ? line.Parse<float>(text)
                : slider.Rest;
            if (value < slider.Min || value > slider.Max)
            {
                throw line.Fault($"slider {slider.Index} is set outside its range");
            }
            return Element(slider.Set + "Preset", ("index", slider.Index), ("value", value));
        });
    }
}
