namespace Lumo.Engine;

/// <summary>
/// The assets that were loaded, by key. Each is kept until it is released: from then on only those who use it hold it,
/// and the garbage collector takes it with the last of them. One that is asked for before is kept again.
/// </summary>
sealed class AssetTable<TKey> where TKey : notnull
{
    readonly Dictionary<TKey, EngineObject> _kept = [];
    readonly Dictionary<TKey, WeakReference<EngineObject>> _released = [];

    public IEnumerable<TKey> Keys => _kept.Keys.Concat(_released.Keys);

    IEnumerable<KeyValuePair<TKey, EngineObject>> All => _kept.Concat(
        from entry in _released
        let asset = entry.Value.TryGetTarget(out var there) ? there : null
        where asset != null
        select KeyValuePair.Create(entry.Key, asset));

    /// <summary>None for an unknown key, and for an asset that was destroyed or is gone.</summary>
    public EngineObject? Find(TKey key)
    {
        if (_released.Remove(key, out var released) && released.TryGetTarget(out var again)) _kept[key] = again;
        return _kept.GetValueOrDefault(key).OrNull();
    }

    public void Keep(TKey key, EngineObject asset)
    {
        _released.Remove(key);
        _kept[key] = asset;
    }

    public void Remove(TKey key)
    {
        _kept.Remove(key);
        _released.Remove(key);
    }

    /// <summary>Answers whether it was there.</summary>
    public bool Remove(EngineObject asset)
    {
        var keys = All.Where(entry => ReferenceEquals(entry.Value, asset)).Select(entry => entry.Key).ToList();
        keys.ForEach(Remove);
        return keys.Count > 0;
    }

    public void Release(Func<EngineObject, bool> stays)
    {
        foreach (var (key, released) in _released)
        {
            if (!released.TryGetTarget(out _)) _released.Remove(key);
        }

        foreach (var (key, asset) in _kept)
        {
            if (asset != null && stays(asset)) continue;
            _kept.Remove(key);
            if (asset != null) _released[key] = new(asset);
        }
    }

    public void DestroyAll()
    {
        foreach (var (_, asset) in All.ToList()) EngineObject.DestroyNow(asset);
        _kept.Clear();
        _released.Clear();
    }
}
