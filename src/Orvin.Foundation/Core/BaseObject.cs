namespace Orvin.Foundation.Core;

/// <summary>An object whose teardown runs exactly once: on request, or else after it has become unreachable.</summary>
public abstract class BaseObject : IDisposable, IDestroyable
{
    static int _presentRun;

    readonly int _run = _presentRun;

    static BaseObject() => Loop.OnReset(() => _presentRun++);

    // Teardowns touch main-thread state, and a failure on the finaliser thread would end the process. The state that
    // an object of an earlier run knew is gone.
    ~BaseObject()
    {
        if (_run == _presentRun) Loop.Post(OnDestroy);
    }

    public bool IsDestroyed { get; private set; }

    public virtual void Dispose() => Destroy();

    public virtual void Destroy()
    {
        if (IsDestroyed) return;
        IsDestroyed = true;
        GC.SuppressFinalize(this);
        OnDestroy();
    }

    /// <summary>Also runs on an object whose constructor failed halfway.</summary>
    protected abstract void OnDestroy();
}
