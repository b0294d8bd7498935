using Lumo.Protocol.Rooms;

namespace Lumo.Server.Rooms;

/// <summary>What a room or one of its members says of itself. The service keeps it and never reads it.</summary>
internal sealed class PropertyTable
{
    const int MaxKeys = 100;
    const int MaxSize = 256 << 10;

    Dictionary<string, Value> _values = [];

    public IEnumerable<Entry> Entries => _values.Select(pair => new Entry { Key = pair.Key, Value = pair.Value });

    public Value? this[string key] => _values.GetValueOrDefault(key);

    /// <summary>All of it or, beyond the limits, nothing.</summary>
    public void Merge(IEnumerable<Entry> entries)
    {
        var merged = new Dictionary<string, Value>(_values);
        foreach (var entry in entries)
        {
            if (entry.Value == null) merged.Remove(entry.Key);
            else merged[entry.Key] = entry.Value;
        }

        var size = merged.Sum(pair => (long)pair.Key.Length + pair.Value.CalculateSize());
        RoomRefusal.Demand(merged.Count <= MaxKeys && size <= MaxSize, "too many or too large properties");
        _values = merged;
    }
}
