using System.Globalization;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Lumo.Engine;

/// <summary>Enumerations, dictionaries keyed by one, and pair maps.</summary>
sealed class GenericConverters : JsonConverterFactory
{
    public override bool CanConvert(Type type) => ConverterOf(type) != null;

    public override JsonConverter CreateConverter(Type type, JsonSerializerOptions options) =>
        (JsonConverter)Activator.CreateInstance(ConverterOf(type)!)!;

    static Type? ConverterOf(Type type)
    {
        if (type.IsEnum) return typeof(EnumConverter<>).MakeGenericType(type);
        if (PairTypes(type) is { } pair) return typeof(PairMapConverter<,,>).MakeGenericType([type, .. pair]);
        return type.GenericTypeArguments is [{ IsEnum: true }, _]
            && type.GetGenericTypeDefinition() == typeof(Dictionary<,>)
            ? typeof(EnumMapConverter<,>).MakeGenericType(type.GenericTypeArguments)
            : null;
    }

    static Type[]? PairTypes(Type? type) =>
        type == null ? null : type.IsGenericType && type.GetGenericTypeDefinition() == typeof(PairMap<,>)
            ? type.GenericTypeArguments : PairTypes(type.BaseType);

    sealed class EnumConverter<T> : JsonConverter<T> where T : struct, Enum
    {
        public override T Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
        {
            var text = reader.TokenType == JsonTokenType.Number
                ? reader.GetInt64().ToString(CultureInfo.InvariantCulture) : reader.GetString();
            return Enum.TryParse(text, out T value) ? value : throw new JsonException();
        }

        public override void Write(Utf8JsonWriter writer, T value, JsonSerializerOptions options) =>
            writer.WriteStringValue(value.ToString());
    }

    /// <summary>A key that comes twice, be it once by name and once by number, is unreadable.</summary>
    sealed class EnumMapConverter<K, V> : JsonConverter<Dictionary<K, V>> where K : struct, Enum
    {
        public override Dictionary<K, V> Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
        {
            if (reader.TokenType != JsonTokenType.StartObject) throw new JsonException();
            var map = new Dictionary<K, V>();
            while (reader.Read() && reader.TokenType != JsonTokenType.EndObject)
            {
                if (!Enum.TryParse(reader.GetString(), out K key) || map.ContainsKey(key)) throw new JsonException();
                map[key] = JsonSerializer.Deserialize<V>(ref reader, options)!;
            }
            return map;
        }

        public override void Write(Utf8JsonWriter writer, Dictionary<K, V> map, JsonSerializerOptions options) =>
            JsonSerializer.Serialize(writer, map.ToDictionary(pair => pair.Key.ToString(), pair => pair.Value),
                options);
    }

    sealed class PairMapConverter<TMap, K, V> : JsonConverter<TMap> where TMap : PairMap<K, V>, new() where K : notnull
    {
        public override TMap Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
        {
            var (lists, map) = (JsonSerializer.Deserialize<Lists>(ref reader, options)!, new TMap());
            foreach (var (key, value) in (lists.m_keys ?? []).Zip(lists.m_values ?? []))
                map[key ?? throw new JsonException()] = value;
            return map;
        }

        public override void Write(Utf8JsonWriter writer, TMap map, JsonSerializerOptions options) =>
            JsonSerializer.Serialize(writer, new Lists { m_keys = [.. map.Keys], m_values = [.. map.Values] }, options);

        sealed class Lists
        {
            public List<K>? m_keys;
            public List<V>? m_values;
        }
    }
}
