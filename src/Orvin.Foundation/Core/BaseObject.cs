namespace Orvin.Foundation.Core;

/// <summary>An object whose teardown runs exactly once: on request, or else after it has become unreachable.</summary>
public abstract class BaseObject : IDisposable, IDestroyable
{
    // Teardowns touch main-thread state, and a failure on the finaliser thread would end the process.
    ~BaseObject() => Loop.Post(OnDestroy);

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
