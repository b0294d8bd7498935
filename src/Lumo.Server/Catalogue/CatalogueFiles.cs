using System.Text.Json;

namespace Lumo.Server.Catalogue;

internal enum Language { Chinese, English }

internal sealed record Bilingual(string En, string Zh)
{
    public string this[Language language] => language == Language.English ? En : Zh;
}

/// <summary>A line of a table: fields between " | ", and options as name=value in the last one.</summary>
internal sealed record TableRow(string[] Fields)
{
    public string this[int index] => index < Fields.Length ? Fields[index] : throw new FormatException($"field {index + 1} is missing");

    public string? Option(string name) =>
        Fields[^1].Split(' ').FirstOrDefault(word => word.StartsWith(name + "=", StringComparison.Ordinal))?[(name.Length + 1)..];
}

/// <summary>Reads the read-only records. A broken one stops the start with file, line and reason.</summary>
internal sealed class CatalogueFiles(string folder)
{
    static readonly JsonSerializerOptions Strict = new(JsonSerializerDefaults.Web) { RespectRequiredConstructorParameters = true };

    public static ServerStartException Broken(string place, string reason) => new($"The catalogue is broken: {place}: {reason}");

    public List<T> Table<T>(string file, Func<TableRow, T> read)
    {
        var rows = new List<T>();
        foreach (var (index, line) in Text(file).Split('\n').Index())
        {
            if (line.StartsWith('#') || string.IsNullOrWhiteSpace(line)) continue;

            try
            {
                rows.Add(read(new TableRow(line.Split(" | ", StringSplitOptions.TrimEntries))));
            }
            catch (Exception failure) when (failure is FormatException or ArgumentException or OverflowException)
            {
                throw Broken($"{file} line {index + 1}", failure.Message);
            }
        }

        return rows;
    }

    public T Json<T>(string file)
    {
        try
        {
            return JsonSerializer.Deserialize<T>(Text(file), Strict) ?? throw Broken(file, "it holds nothing");
        }
        catch (JsonException failure)
        {
            throw Broken(file, failure.Message);
        }
    }

    public string Text(string file) => Has(file) ? File.ReadAllText(Path.Combine(folder, file)) : throw Broken(file, $"it is missing in {folder}");

    public bool Has(string file) => Path.Exists(Path.Combine(folder, file));

    /// <summary>Names that the other methods take.</summary>
    public IEnumerable<string> List(string subfolder, string pattern) => Has(subfolder)
        ? Directory.EnumerateFiles(Path.Combine(folder, subfolder), pattern).Select(path => Path.GetRelativePath(folder, path)).Order()
        : [];
}
