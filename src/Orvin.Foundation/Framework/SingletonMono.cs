namespace Orvin.Framework;

/// <summary>
/// A component of which there is one: found in the scenes or made at the first access. A second one removes itself.
/// </summary>
public abstract class SingletonMono<T> : Component where T : SingletonMono<T>
{
    static T? _instance;

    static SingletonMono() => Loop.OnReset(() => _instance = null);

    /// <summary>None only when nothing can be made any more, as while quitting.</summary>
    public static T Instance
    {
        get
        {
            if (_instance != null) return _instance;
            var found = SceneObject.First<T>().OrNull() ?? new SceneObject("_Auto_" + typeof(T).Name).Add<T>();
            if (found == null)
            {
                EngineLog.Error($"Failed to create instance of {typeof(T).FullName}.");
                return null!;
            }
            if (found.Node.Parent == null) found.Object.Keep();
            return _instance = found;
        }
    }

    protected override void OnCreated()
    {
        if (_instance != null && _instance != this)
        {
            Destroy(this);
            return;
        }
        _instance = (T)this;
        OnAwake();
    }

    /// <summary>Set-up of the one that counts.</summary>
    protected virtual void OnAwake()
    {
    }

    protected override void OnDestroyed() => Unregister();

    protected override void OnQuit() => Unregister();

    void Unregister()
    {
        if (ReferenceEquals(_instance, this)) _instance = null;
    }
}
