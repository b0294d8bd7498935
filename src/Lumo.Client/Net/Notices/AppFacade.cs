namespace Lumo.App;

/// <summary>The notices, modules and proxies of one connection.</summary>
public class AppFacade : Facade, IDisposable
{
    readonly Dictionary<string, BaseProxy> _proxies = [];

    public AppFacade(string multitonKey) : base(multitonKey) => ModuleManager = new ModuleManager(this);

    public ModuleManager ModuleManager { get; }

    /// <summary>For scene objects and panels: the target's method gets the body of each notice of this name.</summary>
    public void RegisterObserver(string name, string methodName, object target, Type bodyType)
    {
        var method = target.GetType().GetMethod(methodName, NotiInfo.Handlers, [bodyType])
            ?? throw new MissingMethodException(target.GetType().Name, $"{methodName}({bodyType.Name})");
        var handler = new NotiInfo(method);
        RegisterObserver(name, target, notification => handler.Invoke(target, notification));
    }

    public void RegisterProxy(BaseProxy proxy)
    {
        proxy.InitDU(this);
        _proxies.Add(proxy.ProxyName, proxy);
        proxy.OnRegister();
    }

    public bool HasProxy(string name) => _proxies.ContainsKey(name);

    public bool HasProxy<T>() where T : BaseProxy => HasProxy(typeof(T).Name);

    public BaseProxy? RetrieveProxy(string name) => _proxies.GetValueOrDefault(name);

    public T? RetrieveProxy<T>() where T : BaseProxy => RetrieveProxy(typeof(T).Name) as T;

    /// <summary>False when there is none of the name.</summary>
    public bool RemoveProxy(string name)
    {
        if (!_proxies.Remove(name, out var proxy)) return false;

        proxy.OnRemove();
        return true;
    }

    public void Dispose()
    {
        ModuleManager.UnloadAll();
        foreach (var name in _proxies.Keys.ToList()) RemoveProxy(name);
        ForgetObservers();
        GC.SuppressFinalize(this);
    }
}
