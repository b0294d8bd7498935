using System.Globalization;
using Google.Protobuf;
using Lumo.Protocol.Rooms;

namespace Lumo.App.Net.Multiplayer;

/// <summary>What a room or a member says of itself, as texts, flags, whole numbers, fractions and bytes.</summary>
static class RoomValues
{
    /// <summary>An enumeration travels as its number. None removes the key.</summary>
    public static Entry Entry(string key, object? value) => new() { Key = key, Value = Write(value) };

    public static void Merge(Dictionary<string, object> table, IEnumerable<Entry> entries)
    {
        foreach (var entry in entries)
        {
            if (Read(entry.Value) is { } value) table[entry.Key] = value;
            else table.Remove(entry.Key);
        }
    }

    public static object? Read(Value? value) => value?.KindCase switch
    {
        Value.KindOneofCase.Flag => value.Flag,
        Value.KindOneofCase.Number => value.Number,
        Value.KindOneofCase.Text => value.Text,
        Value.KindOneofCase.Data => value.Data.ToByteArray(),
        Value.KindOneofCase.Real => value.Real,
        _ => null
    };

    static Value? Write(object? value) => value switch
    {
        null => null,
        bool flag => new() { Flag = flag },
        string text => new() { Text = text },
        byte[] data => new() { Data = ByteString.CopyFrom(data) },
        float or double => new() { Real = Convert.ToDouble(value, CultureInfo.InvariantCulture) },
        _ => new() { Number = Convert.ToInt32(value, CultureInfo.InvariantCulture) }
    };
}
