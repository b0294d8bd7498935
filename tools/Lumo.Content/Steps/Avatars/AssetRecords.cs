using Lumo.Content.Building;

namespace Lumo.Content.Steps.Avatars;

/// <summary>The records of all three tables, whose ids must differ.</summary>
sealed class AssetRecords
{
    readonly OrderedDictionary<int, AssetRecord> _byId = [];

    public IEnumerable<AssetRecord> All => _byId.Values;

    public void Add(Origin origin, AssetRecord record)
    {
        if (!_byId.TryAdd(record.id, record))
        {
            throw origin.Fault($"the id {record.id} is taken by {_byId[record.id].line}");
        }
    }
}
