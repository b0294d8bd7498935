using Orvin.Framework.Config;

namespace Orvin.Framework;

/// <summary>
/// The global log level and the file of every configuration type; a JSON file in the resource folder.
/// </summary>
public class ConfigRoot : IConfig, IConfigParent
{
    public const string ResourcesPath = "Assets/Resources";
    public const string AssetName = "ConfigRoot";
    public const string ConfigExtension = ".bytes";

    public LogLevel LogLevel;
    public List<ConfigMetaData>? ConfigMetaDatas;

    public List<ConfigMetaData>? SubConfigs => ConfigMetaDatas;

    public static ConfigRoot? LoadConfig()
    {
        var file = Assets.Load<TextAsset>(ConfigHelper.FileGroupPath + AssetName);
        return ConfigHelper.StringToConfig<ConfigRoot>(file.OrNull()?.Text, ConfigDataType.Json);
    }

    /// <summary>The first record with the type's full name.</summary>
    public ConfigMetaData? GetMetaConfig(Type configType) =>
        ConfigMetaDatas?.Find(meta => meta?.ConfigType == configType.FullName);
}
