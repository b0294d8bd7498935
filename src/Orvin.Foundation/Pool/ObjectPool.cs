namespace Orvin.Foundation.Pool;

public interface IObjectPool<T> : IPool<T>, IDisposable where T : class;

/// <summary>
/// Keeps released objects for reuse, the latest first. It does not notice an object that is released twice. Engine
/// objects that were destroyed elsewhere are dropped. Of several hooks the last one's answer counts.
/// </summary>
public class ObjectPool<T> : BaseObject, IObjectPool<T> where T : class
{
    /// <summary>How many new objects the hooks may reject in one <see cref="Get"/>.</summary>
    const int MaxCreations = 16;

    readonly List<T> _inactive;
    readonly List<T> _actived = [];

    public ObjectPool(Func<T?>? createAction, Action<T>? destroyAction = null, int initialSize = 0)
    {
        _inactive = new List<T>(Math.Max(0, initialSize));
        CreateAction = createAction;
        DestroyAction = destroyAction;
        CacheObject(initialSize);
    }

    public event Action? OnDisposePoolEvent;

    /// <summary>The answer is handed out in place of the object; none rejects it.</summary>
    public event Func<T, T?>? OnGetEvent;

    /// <summary>False keeps the object out of the cache.</summary>
    public event Func<T, bool>? OnReleaseEvent;

    /// <summary>Whether handed-out objects are tracked.</summary>
    public bool StoreActived { get; set; }

    /// <summary>Whether an empty cache makes a new object.</summary>
    public bool AutoCreate { get; set; } = true;

    public int CachedCount => _inactive.Count;

    protected Func<T?>? CreateAction { get; set; }

    protected Action<T>? DestroyAction { get; set; }

    public void CacheObject(int count)
    {
        for (var i = 0; i < count && CreateAction is not null; i++) Release(CreateAction());
    }

    public virtual T? Get()
    {
        while (_inactive.Count > 0)
        {
            var cached = _inactive[^1];
            _inactive.RemoveAt(_inactive.Count - 1);
            if (HandOut(cached) is { } obj) return obj;
        }

        for (var i = 0; i < MaxCreations && AutoCreate && CreateAction?.Invoke() is { } made; i++)
        {
            if (HandOut(made) is { } obj) return obj;
        }
        return null;
    }

    public virtual void Release(T? obj)
    {
        if (obj is null) return;
        if (EngineObject.IsNone(obj))
        {
            _actived.Remove(obj);
            return;
        }

        if (OnReleaseEvent?.Invoke(obj) == false) return;
        (obj as IBeAble)?.Disable();
        _actived.Remove(obj);
        _inactive.Add(obj);
    }

    /// <summary>Takes back all tracked objects; those that the hooks reject are no longer tracked either.</summary>
    public void ReleaseAllActived()
    {
        foreach (var obj in _actived.ToArray())
        {
            // A hook of an earlier object may have released this one.
            if (_actived.Remove(obj)) Release(obj);
        }
    }

    public bool HasGot(T obj) => _actived.Contains(obj);

    /// <summary>Takes back all tracked objects, then destroys so many cached ones, the earliest first.</summary>
    public void ReleasePool(int count = int.MaxValue)
    {
        ReleaseAllActived();
        var doomed = _inactive.GetRange(0, Math.Clamp(count, 0, _inactive.Count));
        _inactive.RemoveRange(0, doomed.Count);
        if (DestroyAction is not null) doomed.ForEach(DestroyAction);
    }

    protected override void OnDestroy()
    {
        ReleasePool();
        CreateAction = null;
        DestroyAction = null;
        OnGetEvent = null;
        OnReleaseEvent = null;
        OnDisposePoolEvent?.Invoke();
        OnDisposePoolEvent = null;
    }

    T? HandOut(T candidate)
    {
        if (EngineObject.IsNone(candidate)) return null;
        var obj = OnGetEvent is null ? candidate : OnGetEvent(candidate);
        if (obj is null) return null;
        if (StoreActived) _actived.Add(obj);
        (obj as IBeAble)?.Enable();
        return obj;
    }
}
