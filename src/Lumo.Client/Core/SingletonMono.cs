namespace Lumo;

/// <summary>A manager that a scene brings along: it is found, never made.</summary>
public abstract class SingletonMono<T> : Component where T : Component
{
    static readonly Lock syslock = new();
    static T? _instance;

    /// <summary>None while no active object carries one.</summary>
    public static T Instance
    {
        get
        {
            if (_instance) return _instance;
            lock (syslock) return (_instance = _instance.OrNull() ?? SceneObject.First<T>())!;
        }
        set => _instance = value;
    }

    protected override void OnDestroyed() => _instance = null;
}
