namespace Orvin.Foundation.Module;

/// <summary>A module that is updated only once its initialisation has succeeded.</summary>
public abstract class AbstractAsyncModule : BaseNormAsyncObject, IModule
{
    public ILogger? Logger { get; private set; }

    public virtual void Update(float deltaTime)
    {
        if (InitState == ActionState.Success) OnUpdate(deltaTime);
    }

    /// <summary>Overrides await this first: it makes the logger.</summary>
    protected override Task<bool> OnInit()
    {
        Logger = LoggerFactory.CreateLogger(this);
        return Task.FromResult(true);
    }

    protected virtual void OnUpdate(float deltaTime)
    {
    }

    protected override void OnDestroy() => LoggerFactory.DestroyLogger(Logger);
}
