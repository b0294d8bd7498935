using Lumo.Server;

namespace Lumo.Desktop;

/// <summary>
/// The backend of a run, entered in the host table: one inside this program, that of another program, or one that runs
/// alone. When the other program ends, this one starts a backend on the same data or joins the next that did.
/// </summary>
sealed class BackendLink : IDisposable
{
    readonly ServerOptions _options;
    readonly Action<LumoServer>? _started;
    readonly Lock _turn = new();
    Task _reopening = Task.CompletedTask;

    BackendLink(ServerOptions options, Action<LumoServer>? started = null) => (_options, _started) = (options, started);

    /// <summary>None when the backend runs elsewhere.</summary>
    public LumoServer? Server { get; private set; }

    /// <summary>
    /// Without an address it starts a backend, unless another program already has one on the same data.
    /// </summary>
    /// <param name="options">Of the backend that it starts.</param>
    /// <param name="hostAndPort">Of one that runs alone.</param>
    /// <param name="started">Gets each backend that this program starts.</param>
    /// <exception cref="ServerStartException">There is none to be had.</exception>
    public static async Task<BackendLink> Open(
        ServerOptions options, string hostAndPort = "", Action<LumoServer>? started = null)
    {
        var link = new BackendLink(options, started);
        if (hostAndPort == "") await link.StartOrJoin().ConfigureAwait(false);
        else link.Map(await ServerEndpoints.AskAsync(hostAndPort).ConfigureAwait(false));
        return link;
    }

    public static BackendLink To(LumoServer server)
    {
        var link = new BackendLink(server.Options);
        link.Take(server);
        return link;
    }

    public void Dispose()
    {
        HostTable.Reopen = null;
        lock (_turn) _reopening.Wait();
        Server?.StopAsync().GetAwaiter().GetResult();
    }

    async Task StartOrJoin()
    {
        try
        {
            Take(await LumoServer.StartAsync(_options).ConfigureAwait(false));
            HostTable.Reopen = null;
        }
        catch (ServerStartException)
        {
            if (await ServerEndpoints.FindAsync(_options.DataFolder).ConfigureAwait(false) is not { } running) throw;
            Map(running);
            HostTable.Reopen = Reopen;
        }
    }

    /// <summary>All that find the port closed at the same time wait for one attempt.</summary>
    Task Reopen()
    {
        lock (_turn) return _reopening.IsCompleted ? _reopening = Task.Run(TryAgain) : _reopening;
    }

    async Task TryAgain()
    {
        try
        {
            await StartOrJoin().ConfigureAwait(false);
        }
        catch (ServerStartException e)
        {
            EngineLog.Warn(e.Message);
        }
    }

    void Take(LumoServer server)
    {
        Server = server;
        _started?.Invoke(server);
        Map(server.Endpoints);
    }

    void Map(ServerEndpoints endpoints)
    {
        HostTable.Map(_options.HostSuffix, endpoints.Http);
        HostTable.MapSocket($"world.{_options.HostSuffix}", endpoints.World);
        HostTable.MapSocket($"rooms.{_options.HostSuffix}", endpoints.Rooms);
    }
}
