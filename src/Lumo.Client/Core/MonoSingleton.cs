namespace Lumo;

/// <summary>
/// A manager that is a component: found in the scenes or made, and kept across scene changes. Main thread only.
/// </summary>
public abstract class MonoSingleton<T> : Component where T : Component
{
    static T? _instance;

    static MonoSingleton() => Loop.OnReset(() => _instance = null);

    /// <summary>Reads as none only while the program quits, when nothing is made any more.</summary>
    public static T Instance
    {
        get
        {
            if (_instance) return _instance;
            _instance = SceneObject.First<T>().OrNull() ?? new SceneObject($"_Auto_{typeof(T).Name}").Add<T>();
            if (_instance) _instance.Object.Keep();
            else if (!Loop.Quitting) EngineLog.Error($"Failed to create instance of {typeof(T).FullName}.");
            return _instance;
        }
    }

    protected override void OnQuit() => _instance = null;
}
