namespace Lumo.App.Data;

/// <summary>The one record of a saved outfit. Numbers that no update has given yet are -1.</summary>
public class CustomizeSuitSingleInstanced
    : SingleInstancedData<CustomizeSuitSingleInstanced, CustomizeSuitDataForUpdate>
{
    long _id = -1;
    string? _name, _thumbnail, _suitConfig;
    int _bodyType = -1;

    public long ID => _id;
    public string? Name => _name;
    public int BodyType => _bodyType;

    /// <summary>The address of its photo.</summary>
    public string? Thumbnail => _thumbnail;

    /// <summary>Its parts, as JSON.</summary>
    public string? SuitConfig => _suitConfig;

    /// <summary>Its views are told of every update, so the answer is always true.</summary>
    protected override bool Merge(CustomizeSuitDataForUpdate update) =>
        TakeOnce(ref _id, update.id)
        | Take(ref _name, update.name)
        | Take(ref _bodyType, update.bodyType)
        | Take(ref _thumbnail, update.thumbnail)
        | Take(ref _suitConfig, update.suitConfig)
        | true;
}
