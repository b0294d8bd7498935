/*
 * Keeps a queue of unused objects with counters for each type, made at the first mention of the
 * type. Get takes from the queue or constructs, then calls Enable; Release calls Disable and
 * queues the object under its runtime type. The dictionary's lock covers finding a queue, the
 * queue's own lock its contents and counters. Where both are held, the dictionary's comes first.
 */
namespace Orvin.Foundation.Core;

/// <summary>
/// UsingObjectCount is gets less releases: 3 gets and 1 release give 2. Objects made by a Get that
/// found the queue empty are part of AddObjectCount.
/// </summary>
public readonly record struct GlobalPoolInfo(
    Type Type,
    int UnusedObjectCount,
    int UsingObjectCount,
    int GetObjectCount,
    int ReleaseObjectCount,
    int AddObjectCount,
    int RemoveObjectCount);

/// <summary>
/// Reusable objects by their exact type, for any thread. Constructors and the hooks of <see cref="IBeAble"/> run
/// outside all locks.
/// </summary>
public static class GlobalPool
{
    static readonly Dictionary<Type, ObjectCollection> Collections = [];

    static GlobalPool() => Loop.OnReset(ClearAll);

    /// <summary>The number of types seen since the last <see cref="ClearAll"/>.</summary>
    public static int Count
    {
        get
        {
            lock (Collections) return Collections.Count;
        }
    }

    public static T Get<T>() where T : class, new() => (T)Get(typeof(T));

    public static object Get(Type objectType)
    {
        // Take counts the get under its lock; the constructor runs after that is released, so it
        // may use the pool itself.
        var obj = GetObjectCollection(objectType).Take() ?? Create(objectType);
        (obj as IBeAble)?.Enable();
        return obj;
    }

    public static void Release(object obj)
    {
        FrameworkException.ThrowIfNull(obj, "Object is invalid.");
        // The runtime type decides, so an object released through a base type returns to its own
        // queue.
        var collection = GetObjectCollection(obj.GetType());
        (obj as IBeAble)?.Disable();
        // Comes after Disable: once queued, the object can be taken by another thread.
        collection.GiveBack(obj);
    }

    public static void Add<T>(int count) where T : class, new() => Add(typeof(T), count);

    public static void Add(Type objectType, int count)
    {
        var collection = GetObjectCollection(objectType);
        for (var i = 0; i < count; i++) collection.Add(Create(objectType));
    }

    public static void Remove<T>(int count) where T : class => Remove(typeof(T), count);

    public static void Remove(Type objectType, int count) => GetObjectCollection(objectType).Remove(count);

    public static void RemoveAll<T>() where T : class => RemoveAll(typeof(T));

    /// <summary>
    /// The count is just an upper limit, as the loop ends with the queue; the type and its counters
    /// stay.
    /// </summary>
    public static void RemoveAll(Type objectType) => Remove(objectType, int.MaxValue);

    public static void ClearAll()
    {
        // Objects in use are untouched; releasing one later starts a new collection with fresh
        // counters.
        lock (Collections) Collections.Clear();
    }

    public static GlobalPoolInfo[] GetAllObjectPoolInfos()
    {
        lock (Collections) return [.. Collections.Select(pair => pair.Value.Describe(pair.Key))];
    }

    static object Create(Type objectType) => Activator.CreateInstance(objectType)!;

    static ObjectCollection GetObjectCollection(Type objectType)
    {
        FrameworkException.ThrowIfNull(objectType, "ObjectType is invalid.");
        lock (Collections)
        {
            if (!Collections.TryGetValue(objectType, out var collection))
            {
                Collections[objectType] = collection = new ObjectCollection();
            }
            return collection;
        }
    }

    sealed class ObjectCollection
    {
        readonly Queue<object> _objects = [];
        int _gets, _releases, _adds, _removes;

        /// <summary>None when the caller has to make the object, which is counted already.</summary>
        public object? Take()
        {
            lock (_objects)
            {
                _gets++;
                // A miss counts as an add, which keeps adds less removes equal to unused plus
                // using: 2 adds and 3 gets end with 3 adds, 0 unused and 3 using.
                if (!_objects.TryDequeue(out var obj)) _adds++;
                return obj;
            }
        }

        public void GiveBack(object obj)
        {
            lock (_objects)
            {
                _releases++;
                _objects.Enqueue(obj);
            }
        }

        public void Add(object obj)
        {
            lock (_objects)
            {
                _adds++;
                _objects.Enqueue(obj);
            }
        }

        public void Remove(int count)
        {
            lock (_objects)
            {
                for (; count > 0 && _objects.TryDequeue(out _); count--) _removes++;
            }
        }

        public GlobalPoolInfo Describe(Type type)
        {
            lock (_objects)
            {
                return new GlobalPoolInfo(type, _objects.Count, _gets - _releases, _gets, _releases, _adds, _removes);
            }
        }
    }
}
