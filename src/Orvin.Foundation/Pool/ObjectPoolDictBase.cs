using System.Diagnostics.CodeAnalysis;

namespace Orvin.Foundation.Pool;

/// <summary>One pool for each key. Settings and hooks hold for all its pools, present and future.</summary>
public abstract class ObjectPoolDictBase<TKey, TObject, TPool>(int initialSize) : BaseObject
    where TKey : notnull
    where TObject : class
    where TPool : ObjectPool<TObject>
{
    /// <summary>Whether <see cref="Get"/> and <see cref="CacheObject"/> make the pool of a key that has none.</summary>
    public bool AutoCreateNewPool = true;

    readonly Dictionary<TKey, TPool> _poolDict = [];
    Action? _onDisposePoolEvent;
    Func<TObject, TObject?>? _onGetEvent;
    Func<TObject, bool>? _onReleaseEvent;

    public event Action? OnDisposePoolEvent
    {
        add
        {
            _onDisposePoolEvent += value;
            foreach (var pool in _poolDict.Values) pool.OnDisposePoolEvent += value;
        }
        remove
        {
            _onDisposePoolEvent -= value;
            foreach (var pool in _poolDict.Values) pool.OnDisposePoolEvent -= value;
        }
    }

    public event Func<TObject, TObject?>? OnGetEvent
    {
        add
        {
            _onGetEvent += value;
            foreach (var pool in _poolDict.Values) pool.OnGetEvent += value;
        }
        remove
        {
            _onGetEvent -= value;
            foreach (var pool in _poolDict.Values) pool.OnGetEvent -= value;
        }
    }

    public event Func<TObject, bool>? OnReleaseEvent
    {
        add
        {
            _onReleaseEvent += value;
            foreach (var pool in _poolDict.Values) pool.OnReleaseEvent += value;
        }
        remove
        {
            _onReleaseEvent -= value;
            foreach (var pool in _poolDict.Values) pool.OnReleaseEvent -= value;
        }
    }

    public bool StoreActived
    {
        get;
        set
        {
            field = value;
            foreach (var pool in _poolDict.Values) pool.StoreActived = value;
        }
    }

    public bool AutoCreate
    {
        get;
        set
        {
            field = value;
            foreach (var pool in _poolDict.Values) pool.AutoCreate = value;
        }
    } = true;

    protected int InitialSize { get; } = initialSize;

    public virtual TObject? Get(TKey? key) => key is not null && PoolFor(key) is { } pool ? OnGetOne(pool) : null;

    public void CacheObject(TKey key, int count) => PoolFor(key)?.CacheObject(count);

    public TPool? GetOrCreatePool(TKey key)
    {
        if (_poolDict.TryGetValue(key, out var pool)) return pool;
        return CreateNewPool(key) is { } made ? _poolDict[key] = made : null;
    }

    public TPool? GetCreatedPool(TKey key) => _poolDict.GetValueOrDefault(key);

    public bool TryGetCreatedPool(TKey key, [NotNullWhen(true)] out TPool? pool) =>
        _poolDict.TryGetValue(key, out pool);

    /// <summary>The pool that tracks the object as handed out.</summary>
    public bool TryGetCreatedPool(TObject obj, [NotNullWhen(true)] out TPool? pool)
    {
        pool = null;
        foreach (var candidate in _poolDict.Values)
        {
            if (!candidate.HasGot(obj)) continue;
            pool = candidate;
            break;
        }
        return pool is not null;
    }

    public bool HasPool(TKey key) => _poolDict.ContainsKey(key);

    public bool HasGot(TObject obj) => TryGetCreatedPool(obj, out _);

    /// <summary>Finds the pool only of an object that was handed out with <see cref="StoreActived"/> on.</summary>
    public bool Release(TObject obj)
    {
        if (!TryGetCreatedPool(obj, out var pool)) return false;
        OnReleaseOne(pool, obj);
        return true;
    }

    public bool Release(TKey key, TObject obj)
    {
        if (!TryGetCreatedPool(key, out var pool)) return false;
        OnReleaseOne(pool, obj);
        return true;
    }

    public void ReleaseAllActived()
    {
        foreach (var pool in _poolDict.Values) pool.ReleaseAllActived();
    }

    public void ReleasePool()
    {
        foreach (var pool in _poolDict.Values) pool.ReleasePool();
    }

    public void ReleasePool(TKey key) => GetCreatedPool(key)?.ReleasePool();

    public void DisposePool(TKey key)
    {
        if (!_poolDict.TryGetValue(key, out var pool)) return;
        OnDisposePool(key, pool);
        _poolDict.Remove(key);
    }

    protected virtual TPool? CreateNewPool(TKey key)
    {
        if (NewPool(key) is not { } pool) return null;
        pool.StoreActived = StoreActived;
        pool.AutoCreate = AutoCreate;
        pool.OnGetEvent += _onGetEvent;
        pool.OnReleaseEvent += _onReleaseEvent;
        pool.OnDisposePoolEvent += _onDisposePoolEvent;
        return pool;
    }

    /// <summary>None when the key cannot have a pool; it is asked again the next time.</summary>
    protected abstract TPool? NewPool(TKey key);

    protected virtual TObject? OnGetOne(TPool pool) => pool.Get();

    protected virtual void OnReleaseOne(TPool pool, TObject obj) => pool.Release(obj);

    protected virtual void OnDisposePool(TKey key, TPool pool) => pool.Dispose();

    protected override void OnDestroy()
    {
        foreach (var key in _poolDict.Keys.ToArray()) DisposePool(key);
        _onDisposePoolEvent = null;
        _onGetEvent = null;
        _onReleaseEvent = null;
    }

    TPool? PoolFor(TKey key) => AutoCreateNewPool ? GetOrCreatePool(key) : GetCreatedPool(key);
}
