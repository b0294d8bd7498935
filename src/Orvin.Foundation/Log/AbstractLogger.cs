/*
 * Filters messages by level and leaves the writing to OnLog of a derived class. The level methods
 * all lead to Log, which hands on the message and its arguments unformatted. Until SetEnableLevel
 * is called the level is Trace, the lowest, so everything passes.
 */
namespace Orvin.Foundation.Log;

public abstract class AbstractLogger(IContext? context = null) : BaseObject, ILogger
{
    public IContext? Context { get; } = context;

    public LogLevel EnabledLogLevel { get; private set; }

    public virtual void SetEnableLevel(LogLevel level) => EnabledLogLevel = level;

    public void Log(LogLevel level, string message, params object?[] args)
    {
        // Compares by enum order: with Warning enabled, Info is dropped while Warning and Error
        // pass.
        if (level >= EnabledLogLevel) OnLog(level, message, args);
    }

    public void LogTrace(string message, params object?[] args) => Log(LogLevel.Trace, message, args);

    public void LogDebug(string message, params object?[] args) => Log(LogLevel.Debug, message, args);

    public void LogInfo(string message, params object?[] args) => Log(LogLevel.Info, message, args);

    public void LogWarning(string message, params object?[] args) => Log(LogLevel.Warning, message, args);

    public void LogError(string message, params object?[] args) => Log(LogLevel.Error, message, args);

    public void LogCritical(string message, params object?[] args) => Log(LogLevel.Critical, message, args);

    protected abstract void OnLog(LogLevel level, string message, object?[] args);
}
