using System.Collections;
using System.Globalization;
using System.Text.RegularExpressions;
using Lumo;

namespace Utilities;

/// <summary>
/// Typed values from texts like "a:1,2;b:3", with one separator for each level of lists, pairs and dictionaries.
/// </summary>
public static partial class ConvertUtil
{
    [GeneratedRegex(@"\((?<x>\d+),(?<y>\d+),(?<z>\d+)\)")]
    private static partial Regex vectorStrReg { get; }

    /// <summary>None when there is no separator for the level.</summary>
    public static string[]? GetStringArray(string str, char[]? separatorStack, int separatorIndex) =>
        separatorStack != null && (uint)separatorIndex < separatorStack.Length
            ? str.Split(separatorStack[separatorIndex])
            : null;

    /// <summary>
    /// An empty piece is the smallest integer. A piece that is no number is logged and leaves the whole array empty.
    /// </summary>
    public static int[] GetIntArr(string? intStr, char separator)
    {
        int[] numbers = [];
        Loop.Guard(() => numbers = Array.ConvertAll(Pieces(intStr, separator), IntOrSmallest));
        return numbers;
    }

    public static float[] GetFloatArr(string? floatStr, char separator) =>
        Array.ConvertAll(Pieces(floatStr, separator), ParseTool.FloatParse);

    /// <summary>Missing numbers are 0.</summary>
    public static Vector3 GetVector3FromString(string? vectorStr, char separator) =>
        new([.. GetFloatArr(vectorStr, separator), 0, 0, 0]);

    /// <summary>Finds triples like "(12,0,250)", without signs or blanks.</summary>
    public static List<Vector3> GetVectorsFromString(string vectorStr, bool devide100)
    {
        var divisor = devide100 ? 100 : 1;
        var triples = vectorStrReg.Matches(vectorStr).Select(match => match.Value.Trim('(', ')'));
        return [.. triples.Select(triple => GetVector3FromString(triple, ',') / divisor)];
    }

    /// <summary>None for no text, and for a generic type that is no list, pair or dictionary.</summary>
    public static object? Convert(Type t, string? content, char[]? separators, int separatorIndex = 0)
    {
        if (string.IsNullOrEmpty(content)) return null;
        if (!t.IsGenericType) return System.Convert.ChangeType(content, t, CultureInfo.InvariantCulture);

        var kind = t.GetGenericTypeDefinition();
        if (kind == typeof(List<>)) return ConvertToList(t, content, separators, separatorIndex);
        if (kind == typeof(KeyValuePair<,>)) return ConvertToKeyValuePair(t, content, separators, separatorIndex);
        return kind == typeof(Dictionary<,>) ? ConvertToDictionary(t, content, separators, separatorIndex) : null;
    }

    public static T? Convert<T>(string? content, char[]? separators, int separatorIndex = 0) =>
        Convert(typeof(T), content, separators, separatorIndex) is T value ? value : default;

    public static IList ConvertToList(Type listType, string str, char[]? separators, int separatorIndex = 0)
    {
        var list = (IList)Activator.CreateInstance(listType)!;
        foreach (var piece in Split(str, separators, separatorIndex))
        {
            list.Add(Convert(listType.GenericTypeArguments[0], piece, separators, separatorIndex + 1));
        }

        return list;
    }

    public static List<T> ConvertToList<T>(string str, char[]? separators, int separatorIndex = 0) =>
        (List<T>)ConvertToList(typeof(List<T>), str, separators, separatorIndex);

    public static object ConvertToKeyValuePair(Type kvType, string str, char[]? separators, int separatorIndex = 0)
    {
        var halves = new object?[2];
        ReadPair(halves, kvType.GenericTypeArguments, str, separators, separatorIndex);
        return Pair(kvType, halves);
    }

    public static KeyValuePair<TKey, TValue> ConvertToKeyValuePair<TKey, TValue>(
        string str, char[]? separators, int separatorIndex = 0) =>
        (KeyValuePair<TKey, TValue>)ConvertToKeyValuePair(
            typeof(KeyValuePair<TKey, TValue>), str, separators, separatorIndex);

    /// <summary>This form logs a failure and answers as much as it had read by then.</summary>
    public static object ConvertToKeyValuePair(
        Type keyType, Type valueType, string str, char[]? separators, int separatorIndex = 0) =>
        Pair(typeof(KeyValuePair<,>).MakeGenericType(keyType, valueType),
            ReadPairOrLog([keyType, valueType], str, separators, separatorIndex));

    /// <summary>An unreadable value is logged and left at its default; a missing or repeated key throws.</summary>
    public static IDictionary ConvertToDictionary(Type dictType, string str, char[]? separators, int separatorIndex = 0)
    {
        var table = (IDictionary)Activator.CreateInstance(dictType)!;
        var types = dictType.GenericTypeArguments;
        foreach (var entry in Split(str, separators, separatorIndex))
        {
            var halves = ReadPairOrLog(types, entry, separators, separatorIndex + 1);
            table.Add(halves[0]!, halves[1] ?? (types[1].IsValueType ? Activator.CreateInstance(types[1]) : null));
        }

        return table;
    }

    public static Dictionary<TKey, TValue> ConvertToDictionary<TKey, TValue>(
        string str, char[]? separators, int separatorIndex = 0)
        where TKey : notnull =>
        (Dictionary<TKey, TValue>)ConvertToDictionary(
            typeof(Dictionary<TKey, TValue>), str, separators, separatorIndex);

    static int IntOrSmallest(string piece) => piece == "" ? int.MinValue : ParseTool.IntParse(piece);

    static string[] Pieces(string? text, char separator) => string.IsNullOrEmpty(text) ? [] : text.Split(separator);

    static string[] Split(string text, char[]? separators, int level) =>
        GetStringArray(text, separators, level)
            ?? throw new ArgumentException($"There is no separator for level {level}.", nameof(separators));

    static object Pair(Type pairType, object?[] halves) =>
        pairType.GetConstructor(pairType.GenericTypeArguments)!.Invoke(halves);

    static void ReadPair(object?[] halves, Type[] types, string text, char[]? separators, int level)
    {
        var pieces = Split(text, separators, level);
        for (var i = 0; i < halves.Length; i++)
        {
            if (i == pieces.Length) throw new FormatException($"\"{text}\" has no value.");
            halves[i] = Convert(types[i], pieces[i], separators, level + 1);
        }
    }

    static object?[] ReadPairOrLog(Type[] types, string text, char[]? separators, int level)
    {
        var halves = new object?[2];
        try
        {
            ReadPair(halves, types, text, separators, level);
        }
        catch (Exception e)
            when (e is FormatException or OverflowException or InvalidCastException or ArgumentException)
        {
            EngineLog.Error(text);
            EngineLog.Exception(e);
        }

        return halves;
    }
}
