using System.Globalization;
using System.IO.Compression;
using System.Reflection;
using System.Text;

namespace Lumo;

/// <summary>
/// What <see cref="CommonUtil"/> and <see cref="Utilities.CommonUtil"/> have in common. Unreadable input throws.
/// </summary>
public abstract class CommonOperations
{
    static readonly string[] SizeUnits = ["B", "KB", "MB", "GB", "TB"];

    /// <summary>
    /// "RRGGBB" or "AARRGGBB" without "#", read from the end: missing colours are 0, a missing alpha is opaque.
    /// </summary>
    public static Color HexToColor(string hex)
    {
        Span<byte> bgra = [0, 0, 0, 255];
        for (int i = 0, end = hex.Length; i < bgra.Length && end > 0; i++, end -= 2)
        {
            bgra[i] = byte.Parse(hex[Math.Max(end - 2, 0)..end], NumberStyles.AllowHexSpecifier);
        }

        return new Color(bgra[2] / 255f, bgra[1] / 255f, bgra[0] / 255f, bgra[3] / 255f);
    }

    public static void PrintByteArray(byte[] bytes) => PrintByteArray(bytes, bytes.Length);

    public static void PrintByteArray(byte[] bytes, int len) =>
        EngineLog.Info(string.Concat(bytes[..len].Select(value => $"~{value}")));

    /// <summary>Keys and values in turn; none for an odd number of texts.</summary>
    public static Dictionary<string, string>? StringArrayToDictionary(string[] kv)
    {
        if (kv.Length % 2 != 0) return null;
        Dictionary<string, string> pairs = [];
        for (var i = 0; i < kv.Length; i += 2) pairs[kv[i]] = kv[i + 1];
        return pairs;
    }

    /// <summary>UTF-16, little-endian.</summary>
    public static byte[] StringToByteArray(string text) => Encoding.Unicode.GetBytes(text);

    public static string BytesToString(byte[] bytes) => Encoding.Unicode.GetString(bytes);

    public static byte[] Compress(byte[] raw)
    {
        using var packed = new MemoryStream();
        using (var gzip = new GZipStream(packed, CompressionMode.Compress)) gzip.Write(raw);
        return packed.ToArray();
    }

    public static byte[] Decompress(byte[] gzip)
    {
        using var packed = new GZipStream(new MemoryStream(gzip), CompressionMode.Decompress);
        using var raw = new MemoryStream();
        packed.CopyTo(raw);
        return raw.ToArray();
    }

    /// <summary>The default pair unless the text has exactly two pieces.</summary>
    public static KeyValuePair<TKey, TValue> GetKeyValue<TKey, TValue>(string key_colon_value, char sep) =>
        key_colon_value.Split(sep) is [var key, var value] ? new(To<TKey>(key), To<TValue>(value)) : default;

    /// <summary>Reads "a:1,b:2"; none for no text.</summary>
    public static List<KeyValuePair<TKey, TValue>>? GetCommaSeparatedKVList<TKey, TValue>(string? text) =>
        string.IsNullOrEmpty(text) ? null : [.. Pairs<TKey, TValue>(text)];

    public static Dictionary<TKey, TValue> GetCommaSeparatedKVDict<TKey, TValue>(string text) where TKey : notnull =>
        new(Pairs<TKey, TValue>(text));

    /// <summary>Reads "hair:1,2,3"; the default pair when the key stands alone.</summary>
    public static KeyValuePair<TKey, List<TValue>> GetSingleKeyMultiValues<TKey, TValue>(
        string text, char keySeprator, char valueSeprator)
    {
        if (text.Split(keySeprator) is not [var key, var values, ..]) return default;
        return new(To<TKey>(key), [.. values.Split(valueSeprator).Select(To<TValue>)]);
    }

    public static void Swap<T>(ref T a, ref T b) => (a, b) = (b, a);

    /// <summary>How far the drawn parts of a model reach above its node.</summary>
    public static float GetTransformHeight(Node node)
    {
        using var _ = Scratch<Renderer>.Rent(out var parts);
        node.AllInChildren(parts);
        return parts.Aggregate(0f, (top, part) => Math.Max(top, part.Bounds.Max.Y)) - node.Position.Y;
    }

    public static string GetUniqueID() => Device.Facts.Id;

    /// <param name="unit">What the length counts: 0 bytes, 1 KB and so on.</param>
    public static string FormatFileSize(double len, int unit = 0)
    {
        for (; len >= 1024 && unit < SizeUnits.Length - 1; unit++) len /= 1024;
        return string.Create(CultureInfo.InvariantCulture, $"{len:0.##} {SizeUnits[unit]}");
    }

    /// <summary>Of several records with one key the last wins.</summary>
    private protected static Dictionary<TKey, TValue> ByField<TKey, TValue>(
        List<TValue> list, string keyName, Func<Type, bool> fits)
        where TKey : notnull
    {
        const BindingFlags AnyAccess = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;
        var field = typeof(TValue).GetField(keyName, AnyAccess)
            ?? throw new ArgumentException($"Field not found:{keyName}");
        if (!fits(field.FieldType)) throw new ArgumentException("KeyType not as same as keyName belongs.");

        Dictionary<TKey, TValue> records = [];
        foreach (var record in list)
        {
            var key = (TKey)field.GetValue(record)!;
            if (records.ContainsKey(key)) EngineLog.Warn($"Key repeatted:{key}");
            records[key] = record;
        }

        return records;
    }

    static IEnumerable<KeyValuePair<TKey, TValue>> Pairs<TKey, TValue>(string text) =>
        text.Split(',').Select(piece => GetKeyValue<TKey, TValue>(piece, ':'));

    static T To<T>(string text) => (T)Convert.ChangeType(text, typeof(T), CultureInfo.InvariantCulture);
}
