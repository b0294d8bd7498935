using Lumo.Server.Http;

namespace Lumo.Server;

/// <summary>
/// A group of routes or a service. Every class that implements this is made once a run, with the <see cref="Backend"/>
/// if its constructor asks for it, and disposed at the stop if it is <see cref="IAsyncDisposable"/>. Nothing else needs
/// to name it.
/// </summary>
internal interface IArea
{
    /// <summary>Called when all areas exist and before anything listens.</summary>
    void Map(RouteTable routes);
}
