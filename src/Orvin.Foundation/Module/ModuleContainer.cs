/*
 * Creates modules on demand and owns them until they are removed or the container is destroyed.
 * GetModule returns a listed module or builds one: CreateRequirements first gets the modules named
 * by RequireModule attributes, through GetModule again, then the module is constructed,
 * initialised and listed. If A requires B, the list becomes B, A, and updates run in that order.
 */
using System.Reflection;

namespace Orvin.Foundation.Module;

/// <summary>
/// Keeps its modules in the order in which they were completed, and updates and destroys them in that order.
/// </summary>
public class ModuleContainer : BaseObject, IModuleContainer, IContext
{
    readonly List<IModule> _modules = [];
    /// <summary>
    /// Types whose requirements are being created right now; meeting one again means a cycle.
    /// </summary>
    readonly HashSet<Type> _resolving = [];

    public ModuleContainer() => Logger = LoggerFactory.CreateLogger(this);

    public ILogger? Logger { get; }

    public IReadOnlyList<IModule> Modules => _modules;

    public virtual T GetModule<T>() where T : class, IModule => (T)GetModule(typeof(T));

    public virtual IModule GetModule(Type moduleType) => Find(moduleType) ?? CreateModule(moduleType);

    public virtual void RemoveModule<T>(T? module) where T : class, IModule
    {
        // Null also comes from the overload by type when no such module is listed; removing never
        // creates one.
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

    protected virtual IModule? CreateModuleInstance(Type moduleType)
    {
        // The caller gets what the constructor threw, not a wrapper round it.
        const BindingFlags Flags = BindingFlags.Public | BindingFlags.Instance | BindingFlags.DoNotWrapExceptions;
        return (IModule?)Activator.CreateInstance(moduleType, Flags, binder: null, args: null, culture: null);
    }

    protected override void OnDestroy()
    {
        // Requirements usually stand earlier in the list, so a module's OnDestroy should not count
        // on them still being alive.
        for (var i = 0; i < _modules.Count; i++) _modules[i].Destroy();
        _modules.Clear();
        LoggerFactory.DestroyLogger(Logger);
    }

    IModule? Find(Type moduleType)
    {
        foreach (var module in _modules)
        {
            // Exact type only: asking for a base class or an interface does not find a derived
            // module.
            if (module.GetType() == moduleType) return module;
        }
        return null;
    }

    IModule CreateModule(Type moduleType)
    {
        CreateRequirements(moduleType);
        var module = CreateModuleInstance(moduleType)
            ?? throw new FrameworkException($"Can not create module '{moduleType.FullName}'.");
        // Listed only after Init returns, so a module whose Init throws is neither found nor
        // updated.
        module.Init();
        _modules.Add(module);
        return module;
    }

    void CreateRequirements(Type moduleType)
    {
        // With A requiring B and B requiring A, the second arrival at A fails here instead of
        // recursing without end.
        if (!_resolving.Add(moduleType))
        {
            throw new FrameworkException($"Module '{moduleType.FullName}' requires itself.");
        }
        try
        {
            // Requirements declared on base classes count too.
            foreach (var requirement in moduleType.GetCustomAttributes<RequireModuleAttribute>(inherit: true))
            {
                GetModule(requirement.RequiredModuleType);
            }
        }
        finally
        {
            // Runs after a failure as well, so that a later attempt is not mistaken for a cycle.
            _resolving.Remove(moduleType);
        }
    }
}
