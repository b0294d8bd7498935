/*
 * Converts authoring texts into the JSON tables that the runtime loader of this class reads.
 * Control runs from the public import through ImportRawText, which parses both texts into entries
 * and mappings and then writes them below the data folder. The line parsers signal bad input with
 * a FormatException, which the public import catches and logs.
 */
namespace Lumo.Character;

public partial class CustomVarData
{
    /// <summary>
    /// The number of lines that follow a name. Only the import depends on it, since playback
    /// spreads however many keys it finds over 0 to 1: with 25, key 12 sits at 0.5.
    /// </summary>
    const int AuthoredKeyframes = 25;

    /// <summary>
    /// For authors: turns two tab-separated resource texts into "Resources/name_json.txt" in the data folder.
    /// A text that is missing or malformed is reported, and nothing is written.
    /// </summary>
    public static void ImportDataFromResourcesRawText(string dataFileName, string usageFileName)
    {
        try
        {
            ImportRawText(dataFileName, Text(dataFileName), usageFileName, Text(usageFileName));
        }
        catch (FormatException fault)
        {
            EngineLog.Error($"CustomVarData import failed: {fault.Message}");
        }

        static string Text(string name) =>
            Assets.Load<TextAsset>(name).OrNull()?.Text ?? throw new FormatException($"There is no text '{name}'.");
    }

    internal static void ImportRawText(string dataName, string dataText, string usageName, string usageText)
    {
        // Both texts are parsed before the first write, so a malformed second text leaves no
        // half-finished pair behind.
        var (entries, mappings) = (RawEntries(dataText.Split('\n')), RawMappings(usageText.Split('\n')));
        WriteTable(Path.Combine("Resources", dataName + "_json.txt"), entries);
        WriteTable(Path.Combine("Resources", usageName + "_json.txt"), mappings);
    }

    /// <param name="file">Below the data folder.</param>
    internal static void WriteTable(string file, object table) =>
        SafeFile.Write(Path.Combine(Folders.Data, file), JsonText.Write(table, JsonForm.Objects));

    static List<CustomVarDataEntry> RawEntries(string[] lines)
    {
        var entries = new List<CustomVarDataEntry>();
        for (var i = 0; i < lines.Length; i++)
        {
            var name = lines[i].Trim();
            // The first block of a name wins. The keyframe lines of a repeated block are then
            // tested as names themselves, and are passed over only because they start with no
            // letter.
            if (name == "" || !char.IsLetter(name[0]) || entries.Exists(entry => entry.name == name)) continue;
            if (i + AuthoredKeyframes >= lines.Length) throw new FormatException($"{name} has too few keyframes.");

            var keyframes = lines.Skip(i + 1).Take(AuthoredKeyframes).Select(RawKeyframe);
            entries.Add(new() { name = name, data = [.. keyframes] });
            i += AuthoredKeyframes;
        }

        return entries;
    }

    /// <summary>
    /// The first column is ignored. Trimming removes the carriage return, which would otherwise
    /// count as the closing bracket of the last vector.
    /// </summary>
    static CustomVarDataVectors RawKeyframe(string line) =>
        line.Trim().Split('\t') is [_, var pos, var rot, var scale, ..]
            ? new() { pos = RawVector(pos), rot = RawVector(rot), scale = RawVector(scale) }
            : throw new FormatException($"'{line}' is no keyframe.");

    /// <summary>
    /// Drops the first and last character unseen, so "(1,2,3)" becomes 1, 2, 3.
    /// </summary>
    static Vector3 RawVector(string text) => text is [_, .. var inner, _] && inner.Split(',') is [var x, var y, var z]
        ? new Vector3(float.Parse(x), float.Parse(y), float.Parse(z))
        : throw new FormatException($"'{text}' is no vector.");

    /// <summary>
    /// Grouping keeps the order of lines within a control: controls 3, 1, 3 become 3, 3, 1. That
    /// order matters because playback takes the last mapping of a variable.
    /// </summary>
    static List<ControlMapping> RawMappings(string[] lines) =>
    [
        .. lines.Where(line => line.Trim() != "").Select(RawMapping)
            .GroupBy(mapping => mapping.controlIndex).SelectMany(control => control),
    ];

    static ControlMapping RawMapping(string line)
    {
        if (line.Split('\t', StringSplitOptions.TrimEntries) is not [var control, var name, .. var flags])
            throw new FormatException($"'{line}' is no mapping.");

        // Missing flags count as false, so a line with the flags 0 and 1 drives position y alone.
        bool[] usage = [.. Enumerable.Range(0, 9).Select(flag => flags.ElementAtOrDefault(flag) == "1")];
        return new() { controlIndex = int.Parse(control), varName = name, usage = usage };
    }
}
