namespace Lumo.App;

/// <summary>A unit of behaviour on a facade. It hears its notices from its load to its unload.</summary>
public abstract class BaseModule : EasyNotiReceiver
{
    /// <summary>Those of the last load or request.</summary>
    protected object?[]? parameters;

    readonly List<BaseMediator> _mediators = [];

    public int ModuleID { get; internal set; }

    public bool IsUnloaded { get; private set; }

    /// <summary>The name of its class unless another is set.</summary>
    public string Name
    {
        get => string.IsNullOrEmpty(field) ? GetType().Name : field;
        set;
    }

    public Action? OnUnloaded { get; set; }

    public void Load(object?[]? parameters)
    {
        this.parameters = parameters;
        RegisterNotification(GetType());
        OnLoad();
    }

    /// <summary>Goes to its end whatever fails on the way.</summary>
    public void Unload()
    {
        if (IsUnloaded) return;

        EngineLog.Info($"Module: {Name} unloading started.");
        RemoveAllMediators();
        RemoveAllNotifications();
        Loop.Guard(OnUnload);
        (parameters, IsUnloaded) = (null, true);
        OnUnloaded?.Invoke();
        EngineLog.Info($"Module: {Name} unloaded.");
    }

    public void RegisterMediator(BaseMediator mediator)
    {
        if (_mediators.Contains(mediator)) return;

        mediator.App = App;
        _mediators.Add(mediator);
        mediator.Register(this);
    }

    public void RemoveMediator(BaseMediator mediator)
    {
        if (_mediators.Remove(mediator)) mediator.Remove();
    }

    public void RemoveAllMediators()
    {
        while (_mediators.Count > 0) Loop.Guard(() => RemoveMediator(_mediators[0]));
    }

    public BaseModule LoadModule(Type type, params object?[] parameters) =>
        App.ModuleManager.LoadModule(type, parameters);

    public T LoadModule<T>(params object?[] parameters) where T : BaseModule =>
        App.ModuleManager.LoadModule<T>(parameters);

    /// <summary>Without a module: this one.</summary>
    public void UnloadModule(BaseModule? module = null) => App.ModuleManager.UnloadModule(module ?? this);

    public void UnloadModule<T>() where T : BaseModule => App.ModuleManager.UnloadModule<T>();

    protected abstract void OnLoad();

    protected abstract void OnUnload();
}
