using Lumo.Server;

namespace Lumo.Desktop;

/// <summary>
/// The backend of a run, entered in the host table: one inside this program, that of another program, or one that runs
/// alone.
/// </summary>
sealed class BackendLink : IDisposable
{
    BackendLink(ServerOptions options, ServerEndpoints endpoints, LumoServer? server = null)
    {
        Server = server;
        HostTable.Map(options.HostSuffix, endpoints.Http);
        HostTable.MapSocket($"world.{options.HostSuffix}", endpoints.World);
        HostTable.MapSocket($"rooms.{options.HostSuffix}", endpoints.Rooms);
    }

    /// <summary>None when the backend runs elsewhere.</summary>
    public LumoServer? Server { get; }

    /// <summary>
    /// Without an address it starts a backend, unless another program already has one on the same data.
    /// </summary>
    /// <exception cref="ServerStartException">There is none to be had.</exception>
    public static async Task<BackendLink> Open(ServerOptions options, string hostAndPort = "")
    {
        if (hostAndPort != "")
        {
            return new BackendLink(options, await ServerEndpoints.AskAsync(hostAndPort).ConfigureAwait(false));
        }

        try
        {
            return To(await LumoServer.StartAsync(options).ConfigureAwait(false));
        }
        catch (ServerStartException)
        {
            if (await ServerEndpoints.FindAsync(options.DataFolder).ConfigureAwait(false) is not { } running) throw;
            return new BackendLink(options, running);
        }
    }

    public static BackendLink To(LumoServer server) => new(server.Options, server.Endpoints, server);

    public void Dispose() => Server?.StopAsync().GetAwaiter().GetResult();
}
