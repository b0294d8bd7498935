/*
 * Gives synchronous modules a logger from OnInit to OnDestroy. Overrides must call the base, or
 * the logger is not made or not released.
 */
namespace Orvin.Foundation.Module;

public abstract class AbstractModule : BaseNormObject, IModule
{
    public ILogger? Logger { get; private set; }

    public virtual void Update(float deltaTime)
    {
    }

    protected override void OnInit() => Logger = LoggerFactory.CreateLogger(this);

    protected override void OnDestroy() => LoggerFactory.DestroyLogger(Logger);
}
