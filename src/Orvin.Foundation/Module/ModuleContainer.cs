using System.Reflection;

namespace Orvin.Foundation.Module;

public interface IModuleContainer : IDestroyable
{
    T GetModule<T>() where T : class, IModule;

    /// <summary>The module of exactly this type; a missing one is created, after the modules it requires.</summary>
    IModule GetModule(Type moduleType);

    /// <summary>Destroys the module, listed or not.</summary>
    void RemoveModule<T>(T? module) where T : class, IModule;

    void RemoveModule(Type moduleType);

    void UpdateModules(float deltaTime);
}

/// <summary>Keeps its modules in the order in which they were completed, and updates and destroys them in that order.</summary>
public class ModuleContainer : BaseObject, IModuleContainer, IContext
{
    readonly List<IModule> _modules = [];
    readonly HashSet<Type> _resolving = [];

    public ModuleContainer() => Logger = LoggerFactory.CreateLogger(this);

    public ILogger? Logger { get; }

    public IReadOnlyList<IModule> Modules => _modules;

    public virtual T GetModule<T>() where T : class, IModule => (T)GetModule(typeof(T));

    public virtual IModule GetModule(Type moduleType) => Find(moduleType) ?? CreateModule(moduleType);

    public virtual void RemoveModule<T>(T? module) where T : class, IModule
    {
        if (module is null) return;
        module.Destroy();
        _modules.Remove(module);
    }

    public virtual void RemoveModule(Type moduleType) => RemoveModule(Find(moduleType));

    public virtual void UpdateModules(float deltaTime)
    {
        // By index: an update may create further modules, which join this pass.
        for (var i = 0; i < _modules.Count; i++) _modules[i].Update(deltaTime);
    }

    protected virtual IModule? CreateModuleInstance(Type moduleType) => (IModule?)Activator.CreateInstance(
        moduleType, BindingFlags.Public | BindingFlags.Instance | BindingFlags.DoNotWrapExceptions, binder: null, args: null, culture: null);

    protected override void OnDestroy()
    {
        for (var i = 0; i < _modules.Count; i++) _modules[i].Destroy();
        _modules.Clear();
        LoggerFactory.DestroyLogger(Logger);
    }

    IModule? Find(Type moduleType)
    {
        foreach (var module in _modules)
        {
            if (module.GetType() == moduleType) return module;
        }
        return null;
    }

    IModule CreateModule(Type moduleType)
    {
        CreateRequirements(moduleType);
        var module = CreateModuleInstance(moduleType) ?? throw new FrameworkException($"Can not create module '{moduleType.FullName}'.");
        module.Init();
        _modules.Add(module);
        return module;
    }

    void CreateRequirements(Type moduleType)
    {
        if (!_resolving.Add(moduleType)) throw new FrameworkException($"Module '{moduleType.FullName}' requires itself.");
        try
        {
            foreach (var requirement in moduleType.GetCustomAttributes<RequireModuleAttribute>(inherit: true))
            {
                GetModule(requirement.RequiredModuleType);
            }
        }
        finally
        {
            _resolving.Remove(moduleType);
        }
    }
}
