namespace Orvin.Foundation.Module;

/// <summary>A long-lived service that a module container creates, updates and destroys.</summary>
public interface IModule : IInitable, IUpdatable, IDestroyable, IContext;

/// <summary>The named module is complete before the marked one is built.</summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true)]
public sealed class RequireModuleAttribute(Type requiredModuleType) : Attribute
{
    public Type RequiredModuleType { get; } = requiredModuleType;
}

public abstract class AbstractModule : BaseNormObject, IModule
{
    public ILogger? Logger { get; private set; }

    public virtual void Update(float deltaTime)
    {
    }

    protected override void OnInit() => Logger = LoggerFactory.CreateLogger(this);

    protected override void OnDestroy() => LoggerFactory.DestroyLogger(Logger);
}
