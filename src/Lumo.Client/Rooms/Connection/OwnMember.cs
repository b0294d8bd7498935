namespace Lumo.App.Net.Multiplayer;

/// <summary>What the user says of itself, before it enters a room and while it is there.</summary>
public sealed class OwnMember
{
    readonly RoomClient _client;
    Dictionary<string, object> _properties = [];

    internal OwnMember(RoomClient client) => _client = client;

    public string Nick { get; set; } = "";

    public IReadOnlyDictionary<string, object> Properties => _client.Room?.Own.Properties ?? _properties;

    internal IReadOnlyDictionary<string, object> Prepared => _properties;

    /// <summary>In a room it holds as soon as the room has heard of it.</summary>
    public void Set(string key, object value)
    {
        if (!_client.SetOwn([(key, value)])) _properties[key] = value;
    }

    /// <summary>For the next room.</summary>
    public void Replace(IReadOnlyDictionary<string, object> properties) => _properties = new(properties);

    public void Clear() => _properties = [];
}
