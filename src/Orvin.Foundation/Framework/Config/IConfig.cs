namespace Orvin.Framework.Config;

/// <summary>Marks the record of a configuration file.</summary>
public interface IConfig;
