namespace Orvin.Foundation.Module;

/// <summary>A long-lived service that a module container creates, updates and destroys.</summary>
public interface IModule : IInitable, IUpdatable, IDestroyable, IContext;
