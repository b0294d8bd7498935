using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Lumo.Engine;

/// <summary>
/// Small values that outlive the run: texts, whole and decimal numbers in one key space, written through at once. What
/// cannot be written is logged, holds for this run and goes along with the next write.
/// </summary>
public static class Prefs
{
    static readonly Lock _gate = new();
    static JsonObject _values = [];
    static string? _file;

    /// <summary>None of the earlier values could be read, so this run began without any.</summary>
    public static bool WereDamaged { get; private set; }

    public static bool Has(string key) => Find(key) != null;

    public static string Text(string key, string or = "") =>
        Find(key) is { } value && value.TryGetValue(out string? text) ? text : or;

    public static int Int(string key, int or = 0) => Number(key, or);

    public static float Float(string key, float or = 0) => Number(key, or);

    public static void Set(string key, string value) => Change(key, JsonValue.Create(value));

    public static void Set(string key, int value) => Change(key, JsonValue.Create(value));

    public static void Set(string key, float value) =>
        Change(key, float.IsFinite(value) ? JsonValue.Create(value) : null);

    public static void Delete(string key) => Change(key, null);

    /// <summary>Returns when everything is on the disk, or false when it cannot be written.</summary>
    public static bool Save()
    {
        lock (_gate) return Write(durable: true);
    }

    internal static void Load()
    {
        lock (_gate)
        {
            _values = [];
            _file = Folders.Data == "" ? null : Path.Combine(Folders.Data, "preferences.json");
            if (_file != null) SafeFile.RemoveUnfinished(Folders.Data, Path.GetFileName(_file));
            WereDamaged = false;
            if (_file == null) return;
            try
            {
                if (RecordFile.Read(_file) is { } text)
                    _values = JsonText.Tree(text) as JsonObject ?? throw new JsonException();
            }
            catch (Exception e) when (e is JsonException or InvalidDataException)
            {
                WereDamaged = true;
                if (File.Exists(_file)) SafeFile.MoveAside(_file);
            }
            catch (Exception e) when (SafeFile.IsFileError(e))
            {
                // Going on without them would overwrite them with the next change.
                throw new StartFailure($"The preferences in {_file} cannot be read: {e.Message}", e);
            }
        }
    }

    static JsonValue? Find(string key)
    {
        lock (_gate) return _values[key] as JsonValue;
    }

    static T Number<T>(string key, T or) where T : IParsable<T> =>
        T.TryParse(Find(key)?.ToJsonString(), CultureInfo.InvariantCulture, out var number) ? number : or;

    static void Change(string key, JsonValue? value)
    {
        lock (_gate)
        {
            if (JsonNode.DeepEquals(_values[key], value)) return;
            if (value == null) _values.Remove(key);
            else _values[key] = value;
            Write(durable: false);
        }
    }

    static bool Write(bool durable)
    {
        try
        {
            if (_file != null) RecordFile.Write(_file, _values.ToJsonString(), durable);
            return true;
        }
        catch (Exception e) when (SafeFile.IsFileError(e))
        {
            EngineLog.Error($"The preferences cannot be saved: {e.Message}");
            return false;
        }
    }
}
