using System.Globalization;

namespace Orvin.Framework;

/// <summary>
/// Writes to the engine's log. Only a logger with a context fills in arguments, and it names the context's type.
/// </summary>
public class AppLogger(IContext? context) : AbstractLogger(context)
{
    /// <summary>Has no effect: levels come from the configuration files.</summary>
    public static void SetLogLevel(LogLevel logLevel)
    {
    }

    protected override void OnLog(LogLevel level, string message, object?[] args)
    {
        if (Context is not null)
        {
            if (args is { Length: > 0 }) message = string.Format(CultureInfo.InvariantCulture, message, args);
            message = $"<color=yellow>[{Context.GetType().FullName}]</color>{message}";
        }

        if (level <= LogLevel.Info) EngineLog.Info(message);
        else if (level == LogLevel.Warning) EngineLog.Warn(message);
        else if (level <= LogLevel.Critical) EngineLog.Error(message);
    }

    protected override void OnDestroy()
    {
    }
}
