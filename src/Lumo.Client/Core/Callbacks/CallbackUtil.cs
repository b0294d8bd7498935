namespace InternalBus;

/// <summary>
/// Where other threads hand work to the main thread. Work runs in the order it came. No lock is held while a callback
/// runs, so a callback may wait for a thread that is queueing more.
/// </summary>
public class CallbackUtil : Component
{
    static CallbackUtil? instance;

    readonly List<ActionBase> oneShotList = [], _draining = [];
    readonly List<ActionBase> repeatingList = new(10);
    readonly List<Action> fixedCallbacks = [];

    static CallbackUtil() => Loop.OnReset(() => instance = null);

    /// <summary>None before <see cref="Init"/>.</summary>
    public static CallbackUtil Instance => instance!;

    /// <summary>Makes the queue unless it exists. Main thread only.</summary>
    public static void Init()
    {
        if (instance) return;
        var host = new SceneObject("CallbackFunctionalityObject");
        host.Keep();
        instance = host.Add<CallbackUtil>();
    }

    /// <summary>From any thread: runs the callback in the next frame, or in every frame until it is removed.</summary>
    public void CallInMainThread<T>(T callback, bool callOnce, params object?[] param) where T : Delegate
    {
        var list = callOnce ? oneShotList : repeatingList;
        var entry = new ActionInfo<T>(callback, param);
        lock (list) list.Add(entry);
    }

    /// <summary>Removes every repeating entry of the callback; one that was queued to run once still runs.</summary>
    public void RemoveCallInMainThread<T>(T callback) where T : Delegate
    {
        lock (repeatingList)
        {
            repeatingList.RemoveAll(entry => entry is ActionInfo<T> info && callback.Equals(info.callback));
        }
    }

    public void AddFixedUpdate(Action callback)
    {
        lock (fixedCallbacks)
        {
            if (!fixedCallbacks.Contains(callback)) fixedCallbacks.Add(callback);
        }
    }

    public void RemoveFixedUpdate(Action callback)
    {
        lock (fixedCallbacks) fixedCallbacks.Remove(callback);
    }

    protected override void OnFrame()
    {
        Drain();
        for (var i = 0; At(repeatingList, i) is { } entry; i++) entry.exec();
    }

    protected override void OnStep()
    {
        for (var i = 0; At(fixedCallbacks, i) is { } callback; i++) Loop.Guard(callback);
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
        lock (oneShotList)
        {
            _draining.AddRange(oneShotList);
            oneShotList.Clear();
        }

        foreach (var entry in _draining)
        {
            entry.exec();
            entry.Dispose();
        }

        _draining.Clear();
    }
}
