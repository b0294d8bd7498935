namespace Orvin.Foundation.Common;

/// <summary>One plain object for the process, made at the first access from any thread.</summary>
public class Singleton<T> where T : class, new()
{
    static readonly Lock SysLock = new();
    static T? _instance;

    static Singleton() => Loop.OnReset(() => _instance = null);

    public static T Instance
    {
        get
        {
            lock (SysLock) return _instance ??= new T();
        }
    }
}
