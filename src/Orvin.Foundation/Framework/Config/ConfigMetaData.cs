/*
 * Ties a configuration type, by its full name, to a file; ConfigRoot searches its list for the
 * type, and the module then loads the path built here.
 */
namespace Orvin.Framework.Config;

public enum ConfigDataType { Json }

/// <summary>Which file holds a configuration type.</summary>
[Serializable]
public class ConfigMetaData
{
    /// <summary>Namespace and name.</summary>
    public string ConfigType = "";
    public string ConfigName = "";
    public string ConfigGroupName = "";
    public ConfigDataType ConfigDataType;
    public bool LockType;

    public ConfigMetaData()
    {
    }

    public ConfigMetaData(Type configType, bool lockType)
    {
        ConfigType = configType.FullName!;
        LockType = lockType;
    }

    /// <summary>Relative to the configuration folder, with extension.</summary>
    public string GetConfigPath()
    {
        // Group " ui " and name "Main" give "ui/Main.bytes" with a forward slash as separator;
        // "Main.bytes" keeps its ending, while "Main.BYTES" gets a second one because case counts.
        var path = Path.Join(ConfigGroupName?.Trim(), ConfigName);
        return path.EndsWith(ConfigRoot.ConfigExtension, StringComparison.Ordinal)
            ? path
            : path + ConfigRoot.ConfigExtension;
    }

    public override int GetHashCode() => (ConfigType?.GetHashCode() ?? 0) ^ (ConfigName?.GetHashCode() ?? 0);
}
