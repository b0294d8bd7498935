using Orvin.Foundation.Core.DI;

namespace Orvin.Foundation.Module;

/// <summary>A module of which a process has one. It stays registered after its destruction.</summary>
public abstract class ModuleSingleton<T, TMContainer> : AbstractModule
    where T : AbstractModule
    where TMContainer : class, IModuleContainer
{
    protected ModuleSingleton() => ModuleSlot<T>.Register(this);

    /// <summary>Created at the first access; none while no container is bound.</summary>
    public static T Instance => ModuleSlot<T>.Resolve<TMContainer>()!;
}

/// <summary>The registration behind the singletons of both kinds of module.</summary>
static class ModuleSlot<T> where T : class, IModule
{
    static T? _instance;

    static ModuleSlot() => Loop.OnReset(() => _instance = null);

    public static void Register(IModule module)
    {
        if (_instance is not null) throw new FrameworkException($"{typeof(T).FullName} instance already created.");
        _instance = (T)module;
    }

    public static T? Resolve<TContainer>() where TContainer : class, IModuleContainer
    {
        if (_instance is null) DIContainer.Get<TContainer>()?.GetModule<T>();
        return _instance;
    }
}
