/*
 * Exposes a logger's context and level; writing goes through LoggerExtensions.
 */
namespace Orvin.Foundation.Log;

public interface ILogger
{
    IContext? Context { get; }

    LogLevel EnabledLogLevel { get; }

    void SetEnableLevel(LogLevel level);
}
