namespace Orvin.Foundation.Core;

/// <summary>Anything that owns a logger.</summary>
public interface IContext
{
    ILogger? Logger { get; }
}
