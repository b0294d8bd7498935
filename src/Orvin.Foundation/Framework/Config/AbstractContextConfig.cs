namespace Orvin.Framework.Config;

/// <summary>Base of the settings of every module.</summary>
public abstract class AbstractContextConfig : IConfig
{
    public LogLevel LogLevel;
}
