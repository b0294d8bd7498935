namespace InternalBus;

/// <summary>
/// Where other threads hand work to the main thread. Work runs in the order it came. No lock is held while a callback
/// runs, so a callback may wait for a thread that is queueing more.
/// </summary>
public class CallbackUtil : Component
{
    static CallbackUtil? _instance;

    readonly List<ActionBase> _oneShotList = [], _draining = [];
    readonly List<ActionBase> _repeatingList = new(10);
    readonly List<Action> _fixedCallbacks = [];

    static CallbackUtil() => Loop.OnReset(() => _instance = null);

    /// <summary>None before <see cref="Init"/>.</summary>
    public static CallbackUtil Instance => _instance!;

    /// <summary>Makes the queue unless it exists. Main thread only.</summary>
    public static void Init()
    {
        if (_instance) return;
        var host = new SceneObject("CallbackFunctionalityObject");
        host.Keep();
        _instance = host.Add<CallbackUtil>();
    }

    /// <summary>From any thread: runs the callback in the next frame, or in every frame until it is removed.</summary>
    public void CallInMainThread<T>(T callback, bool callOnce, params object?[] param) where T : Delegate
    {
        var list = callOnce ? _oneShotList : _repeatingList;
        var entry = new ActionInfo<T>(callback, param);
        lock (list) list.Add(entry);
    }

    /// <summary>Removes every repeating entry of the callback; one that was queued to run once still runs.</summary>
    public void RemoveCallInMainThread<T>(T callback) where T : Delegate
    {
        lock (_repeatingList)
        {
            _repeatingList.RemoveAll(entry => entry is ActionInfo<T> info && callback.Equals(info.callback));
        }
    }

    public void AddFixedUpdate(Action callback)
    {
        lock (_fixedCallbacks)
        {
            if (!_fixedCallbacks.Contains(callback)) _fixedCallbacks.Add(callback);
        }
    }

    public void RemoveFixedUpdate(Action callback)
    {
        lock (_fixedCallbacks) _fixedCallbacks.Remove(callback);
    }

    protected override void OnFrame()
    {
        Drain();
        for (var i = 0; At(_repeatingList, i) is { } entry; i++) entry.exec();
    }

    protected override void OnStep()
    {
        for (var i = 0; At(_fixedCallbacks, i) is { } callback; i++) Loop.Guard(callback);
    }

    static T? At<T>(List<T> list, int index) where T : class
    {
        lock (list) return index < list.Count ? list[index] : null;
    }

    /// <summary>
    /// What is queued meanwhile waits for the next frame, so that a busy thread cannot hold this one.
    /// </summary>
    void Drain()
    {
        lock (_oneShotList)
        {
            _draining.AddRange(_oneShotList);
            _oneShotList.Clear();
        }

        foreach (var entry in _draining)
        {
            entry.exec();
            entry.Dispose();
        }

        _draining.Clear();
    }
}
