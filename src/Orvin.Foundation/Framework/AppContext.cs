using Orvin.Foundation.Core.DI;

namespace Orvin.Framework;

/// <summary>
/// Owns the modules of the application. It stands first in the start scene: no module exists before it.
/// </summary>
public class AppContext : SingletonMono<AppContext>, IContext
{
    public ILogger? Logger { get; private set; }

    public IModuleContainer? ModuleContainer { get; private set; }

    public ConfigRoot? ConfigRoot { get; private set; }

    protected override void OnAwake()
    {
        ModuleContainer = new AppModuleContainer(this);
        LoggerFactory.LoggerCreateFunc = CreateLogger;
        ConfigRoot = ConfigRoot.LoadConfig();
        Logger = LoggerFactory.CreateLogger();
        if (ConfigRoot is null)
        {
            Logger.LogCritical("AppRoot should Init with Config...Use Menu Item:Framework/Open Config. ");
        }
        DIContainer.Bind(ModuleContainer);
        DIContainer.Bind(Logger);
    }

    protected override void OnFrame() => ModuleContainer?.UpdateModules(Clock.Delta);

    protected override void OnDestroyed()
    {
        // A second context that removes itself owns nothing and must leave the first one's bindings alone.
        if (ModuleContainer is null) return;
        DIContainer.Clear();
        LoggerFactory.DestroyLogger(Logger);
        Logger = null;
        ModuleContainer.Destroy();
        ModuleContainer = null;
    }

    AppLogger CreateLogger(IContext? context)
    {
        var logger = new AppLogger(context);
        if (ConfigRoot is not null) logger.SetEnableLevel(ConfigRoot.LogLevel);
        return logger;
    }
}
