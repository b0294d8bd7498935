namespace Orvin.Framework.Config;

/// <summary>A record that names further configuration files.</summary>
public interface IConfigParent
{
    List<ConfigMetaData>? SubConfigs { get; }
}
