using System.Text.Json;
using System.Text.Json.Serialization;

namespace Lumo.Server.Catalogue;

/// <summary>Reads the read-only records. A broken one stops the start with file, line and reason.</summary>
internal sealed class CatalogueFiles(string folder)
{
    static readonly JsonSerializerOptions Strict = new(JsonSerializerDefaults.Web)
    {
        RespectRequiredConstructorParameters = true,
        Converters = { new JsonStringEnumConverter() },
    };

    public static ServerStartException Broken(string place, string reason) =>
        new($"The catalogue is broken: {place}: {reason}");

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

    /// <summary>A list of records by a key that must not stand twice, in the order of the file.</summary>
    public OrderedDictionary<TKey, T> Keyed<TKey, T>(string file, Func<T, TKey> key) where TKey : notnull
    {
        var records = new OrderedDictionary<TKey, T>();
        foreach (var record in Json<T[]>(file))
        {
            if (!records.TryAdd(key(record), record)) throw Broken(file, $"{key(record)} stands twice");
        }

        return records;
    }

    public string Text(string file) => Has(file)
        ? File.ReadAllText(Path.Combine(folder, file))
        : throw Broken(file, $"the content build has not put it into {folder}");

    bool Has(string file) => Path.Exists(Path.Combine(folder, file));

    /// <summary>Names that the other methods take.</summary>
    public IEnumerable<string> List(string subfolder, string pattern) => Has(subfolder)
        ? Directory.EnumerateFiles(Path.Combine(folder, subfolder), pattern)
            .Select(path => Path.GetRelativePath(folder, path)).Order()
        : [];
}
