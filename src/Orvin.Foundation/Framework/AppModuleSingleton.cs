using Orvin.Framework.Config;

namespace Orvin.Framework;

/// <summary>A module of the application of which there is one. It stays registered after its destruction.</summary>
public abstract class AppModuleSingleton<T> : AbstractAsyncModule where T : AbstractAsyncModule
{
    protected AppModuleSingleton() => ModuleSlot<T>.Register(this);

    /// <summary>
    /// Created with its requirements at the first access; none before there is an <see cref="AppContext"/>.
    /// </summary>
    public static T Instance => ModuleSlot<T>.Resolve<IModuleContainer>()!;
}

/// <summary>
/// A module that loads its settings from the file that the configuration root names, and fails without them.
/// </summary>
public abstract class AppModuleSingleton<T, TConfig> : AppModuleSingleton<T>
    where T : AbstractAsyncModule
    where TConfig : AbstractContextConfig
{
    public ConfigMetaData? ConfigMetaData { get; private set; }

    public TConfig? Config { get; private set; }

    protected override async Task<bool> OnInit()
    {
        await base.OnInit();
        ConfigMetaData = AppContext.Instance.OrNull()?.ConfigRoot?.GetMetaConfig(typeof(TConfig));
        if (ConfigMetaData is { } meta)
        {
            Config = ConfigManager.Instance.LoadConfigData<TConfig>(meta.GetConfigPath(), meta.ConfigDataType);
        }
        if (Config is null)
        {
            Logger.LogCritical("Cant Find Module Config...");
            return false;
        }
        Logger?.SetEnableLevel(Config.LogLevel);
        return true;
    }

    protected override void OnDestroy()
    {
        Config = null;
        base.OnDestroy();
    }
}
