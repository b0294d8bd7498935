using Orvin.Foundation.Core.DI;

namespace Orvin.Foundation.Log;

public static class LoggerFactory
{
    static LoggerFactory() => Loop.OnReset(() => LoggerCreateFunc = null);

    /// <summary>Installed by the application context.</summary>
    public static Func<IContext?, ILogger?>? LoggerCreateFunc { get; set; }

    /// <summary>A logger of the context's own, else the one in the registry, else none.</summary>
    public static ILogger? CreateLogger(IContext? context = null) =>
        LoggerCreateFunc?.Invoke(context) ?? DIContainer.Get<ILogger>();

    public static void DestroyLogger(ILogger? logger)
    {
        if (logger is IDestroyable destroyable) destroyable.Destroy();
        else (logger as IDisposable)?.Dispose();
    }
}
