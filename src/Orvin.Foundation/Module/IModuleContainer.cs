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
