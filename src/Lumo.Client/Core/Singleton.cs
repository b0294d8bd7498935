namespace Lumo;

/// <summary>
/// A plain manager that exists from the first reading of <see cref="Instance"/>, on whichever thread.
/// </summary>
public abstract class Singleton<T> where T : class, new()
{
    static readonly Lock syslock = new();
    static volatile T? _instance;

    static Singleton() => Loop.OnReset(() => _instance = null);

    public static T Instance
    {
        get
        {
            if (_instance is { } instance) return instance;
            lock (syslock) return _instance ??= new T();
        }
        set => _instance = value;
    }
}
