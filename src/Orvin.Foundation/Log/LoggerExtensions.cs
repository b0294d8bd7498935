/*
 * Lets callers log through an ILogger that may be null. Each shortcut goes to the private Log,
 * which reaches the level filter of AbstractLogger. On a variable typed as AbstractLogger the
 * instance methods of the same names are chosen instead, and those are not conditional.
 */
using System.Diagnostics;

namespace Orvin.Foundation.Log;

/// <summary>Shortcuts that are safe on a missing logger. Trace and debug calls are left out by the compiler.</summary>
public static class LoggerExtensions
{
    public const string LOGSYMBOL_TRACE = "LOG_TRACE";
    public const string LOGSYMBOL_DEBUG = "LOG_DEBUG";
    public const string LOGSYMBOL_INFO = "LOG_INFO";
    public const string LOGSYMBOL_WARNING = "LOG_WARNING";
    public const string LOGSYMBOL_ERROR = "LOG_ERROR";
    public const string LOGSYMBOL_CRITICAL = "LOG_CRITICAL";
    public const string NEVERDEFINED = "NEVER_DEFINED";

    /// <summary>
    /// None has no entry, as no message is logged at that level; indexing with it throws.
    /// </summary>
    public static readonly IReadOnlyDictionary<LogLevel, string> LOGSYMBOLS = new Dictionary<LogLevel, string>
    {
        [LogLevel.Trace] = LOGSYMBOL_TRACE,
        [LogLevel.Debug] = LOGSYMBOL_DEBUG,
        [LogLevel.Info] = LOGSYMBOL_INFO,
        [LogLevel.Warning] = LOGSYMBOL_WARNING,
        [LogLevel.Error] = LOGSYMBOL_ERROR,
        [LogLevel.Critical] = LOGSYMBOL_CRITICAL,
    };

    /// <summary>
    /// The symbol counts where the call is compiled, not here. A call left out does not evaluate
    /// its arguments either, so they must not have side effects that are needed.
    /// </summary>
    [Conditional(NEVERDEFINED)]
    public static void LogTrace(this ILogger? logger, string message, params object?[] args) =>
        Log(logger, LogLevel.Trace, message, args);

    [Conditional(NEVERDEFINED)]
    public static void LogDebug(this ILogger? logger, string message, params object?[] args) =>
        Log(logger, LogLevel.Debug, message, args);

    public static void LogInfo(this ILogger? logger, string message, params object?[] args) =>
        Log(logger, LogLevel.Info, message, args);

    public static void LogWarning(this ILogger? logger, string message, params object?[] args) =>
        Log(logger, LogLevel.Warning, message, args);

    public static void LogError(this ILogger? logger, string message, params object?[] args) =>
        Log(logger, LogLevel.Error, message, args);

    public static void LogCritical(this ILogger? logger, string message, params object?[] args) =>
        Log(logger, LogLevel.Critical, message, args);

    /// <summary>
    /// An ILogger that does not derive from AbstractLogger is treated like null: the message is
    /// dropped without notice.
    /// </summary>
    static void Log(ILogger? logger, LogLevel level, string message, object?[] args) =>
        (logger as AbstractLogger)?.Log(level, message, args);
}
