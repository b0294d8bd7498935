using System.Reflection;

namespace Lumo.App;

/// <summary>
/// The loaded modules of a facade, by class name. Commands come and go with their module, so this decides which of
/// the server's messages are handled at any moment.
/// </summary>
public class ModuleManager(AppFacade app)
{
    static int _selfAddingModuleID;

    readonly Dictionary<string, BaseModule> _modules = [];

    public bool HasModule(string name) => _modules.ContainsKey(name);

    public BaseModule? GetModule(string name) => _modules.GetValueOrDefault(name);

    public T? GetModule<T>() where T : BaseModule => GetModule(typeof(T).Name) as T;

    public T LoadModule<T>(params object?[] parameters) where T : BaseModule => (T)LoadModule(typeof(T), parameters);

    /// <summary>An error of the module's load reaches the caller; the module stays.</summary>
    public BaseModule LoadModule(Type type, params object?[] parameters)
    {
        EngineLog.Info($"Loading module: {type}");
        if (!type.IsSubclassOf(typeof(BaseModule))) throw new ArgumentException("Not a module.");
        if (!_modules.TryGetValue(type.Name, out var module))
        {
            module = _modules[type.Name] = (BaseModule)Activator.CreateInstance(type)!;
            module.ModuleID = _selfAddingModuleID++;
        }

        foreach (var required in type.GetCustomAttributes<RequireCommandAttribute>()) AddCommand(required);
        foreach (var required in type.GetCustomAttributes<RequireProxyAttribute>()) AddProxy(required.ProxyType);
        module.App = app;
        module.Load(parameters);
        return module;
    }

    public void UnloadModule<T>() where T : BaseModule => UnloadModule(GetModule<T>());

    public void UnloadModule(BaseModule? module)
    {
        if (module?.GetType() is not { } type || GetModule(type.Name) != module) return;

        foreach (var required in type.GetCustomAttributes<RequireCommandAttribute>()) RemoveCommand(required);
        foreach (var required in type.GetCustomAttributes<RequireProxyAttribute>()) RemoveProxy(required);
        module.Unload();
        _modules.Remove(type.Name);
    }

    public void UnloadAll() => _modules.Values.ToList().ForEach(UnloadModule);

    /// <summary>Ends every wait for a reply with the code "-1".</summary>
    public void StopAllRequest() =>
        _modules.Values.OfType<NetWorkModule>().ToList().ForEach(module => module.StopAllRequest());

    static IEnumerable<string> NoticesOf(Type command) =>
        command.GetCustomAttributes<ReceiveNotiAttribute>().Select(declared => declared.Noti);

    void AddCommand(RequireCommandAttribute required)
    {
        if (required.KeepAliveWhileModuleUnloaded && app.HasCommand(required.CommandType)) return;

        var command = (BaseCommand)Activator.CreateInstance(required.CommandType)!;
        command.appFacade = app;
        foreach (var notice in NoticesOf(required.CommandType)) app.RegisterCommand(notice, command);
        command.OnRegistered();
    }

    void RemoveCommand(RequireCommandAttribute required)
    {
        if (required.KeepAliveWhileModuleUnloaded) return;

        foreach (var notice in NoticesOf(required.CommandType)) app.RemoveCommand(notice, required.CommandType);
    }

    void AddProxy(Type type)
    {
        if (app.HasProxy(type.Name)) EngineLog.Info($"Proxy:{type.Name} already existed.");
        else app.RegisterProxy((BaseProxy)Activator.CreateInstance(type)!);
    }

    void RemoveProxy(RequireProxyAttribute required)
    {
        if (required.KeepAliveWhileModuleUnloaded || app.RemoveProxy(required.ProxyType.Name)) return;

        EngineLog.Error("Should not happen.Somewhere unloaded the proxy by handy.");
    }
}
