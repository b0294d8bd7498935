namespace Lumo.Engine;

/// <summary>
/// Keeps what was asked for lately: entries that are not used while so many others are added fall out.
/// </summary>
internal sealed class Cache<TKey, TValue>(int capacity) where TKey : notnull where TValue : class
{
    Dictionary<TKey, TValue> _young = [], _old = [];

    public TValue? Find(TKey key)
    {
        if (_young.TryGetValue(key, out var value)) return value;
        return _old.Remove(key, out value) ? Add(key, value) : null;
    }

    public TValue Add(TKey key, TValue value)
    {
        if (_young.Count >= capacity)
        {
            (_young, _old) = (_old, _young);
            _young.Clear();
        }

        return _young[key] = value;
    }
}
