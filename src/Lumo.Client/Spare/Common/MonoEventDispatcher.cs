using Handler = Lumo.EventCenter.Handler;

namespace InternalBus;

/// <summary>
/// Tells the hosted <see cref="EventCenter"/> of keys, loaded scenes, focus, pause and the end of the program.
/// </summary>
public class MonoEventDispatcher : Component
{
    public const string LEVEL_WAS_LOADED = "level_was_loaded", ON_KEY = "on_key";

    static MonoEventDispatcher? _instance;

    public static MonoEventDispatcher Instance => MonoDelegate.Hosted(ref _instance);

    static EventCenter Events => EventCenter.Instance;

    public static void OnSceneLoaded(Scene scene) => Events.DispatchEvent(LEVEL_WAS_LOADED, null, scene);

    public void AddKeyDownEventHandler(Handler handler) => Events.AddEventListener(ON_KEY, handler);

    public void RemoveKeyDownEventHandler(Handler handler) => Events.RemoveEventListener(ON_KEY, handler);

    public void AddLevelWasLoadedEventHandler(Handler handler) => Events.AddEventListener(LEVEL_WAS_LOADED, handler);

    public void RemoveLevelWasLoadedEventHandler(Handler handler) =>
        Events.RemoveEventListener(LEVEL_WAS_LOADED, handler);

    public void AddApplicationQuitEventHandler(Handler handler) =>
        Events.AddEventListener(CommonEvent.APPLICATION_QUIT, handler);

    public void RemoveApplicationQuitEventHandler(Handler handler) =>
        Events.RemoveEventListener(CommonEvent.APPLICATION_QUIT, handler);

    protected override void OnEnabled() => Scenes.SceneLoaded += OnSceneLoaded;

    protected override void OnDisabled() => Scenes.SceneLoaded -= OnSceneLoaded;

    protected override void OnFrame()
    {
        if (Input.AnyHeld) Events.DispatchEvent(ON_KEY);
    }

    protected override void OnFocus(bool focused) => Events.DispatchEvent(CommonEvent.APPLICATION_FOCUS, null, focused);

    protected override void OnPaused(bool paused) => Events.DispatchEvent(CommonEvent.APPLICATION_PAUSE, null, paused);

    protected override void OnQuit()
    {
        Events.DispatchEvent(CommonEvent.BEFORE_APPLICATION_QUIT);
        Events.DispatchEvent(CommonEvent.APPLICATION_QUIT);
        MonoDelegate.DestroyHiddeObject();
    }
}
