using System.Net.Sockets;
using Lumo.Server.Data;
using Lumo.Server.Hosting;
using Lumo.Server.Http;
using Microsoft.Data.Sqlite;

namespace Lumo.Server;

/// <summary>A code for signing in, to be shown to the person in place of a text message.</summary>
public sealed record SignInCode(string Phone, string Code, DateTimeOffset Sent);

/// <summary>
/// All outside services in one object. It installs no signal handlers and needs no particular thread.
/// </summary>
public sealed class LumoServer : IAsyncDisposable
{
    readonly SemaphoreSlim _turn = new(1);
    (Backend Backend, Listeners Listeners)? _running;

    LumoServer(ServerOptions options)
    {
        Options = options;
        Switches = new Switches(this);
    }

    /// <summary>Raised on a thread of the server before the request for the code is answered.</summary>
    public event Action<SignInCode>? CodeSent;

    /// <summary>Every path of the application server, built or not.</summary>
    public static IReadOnlyList<Route> Routes => ApiPaths.All;

    /// <summary>Limits and versions may be changed while the server runs; folders and addresses may not.</summary>
    public ServerOptions Options { get; }

    /// <summary>The same after <see cref="RestartAsync"/>.</summary>
    public ServerEndpoints Endpoints { get; private set; } = null!;

    /// <summary>Ways to make the server misbehave, for tests and developers. They outlast a restart.</summary>
    public Switches Switches { get; }

    /// <summary>Something to tell the user, whose last days may be missing; usually none.</summary>
    public Rescued? Rescued => _running?.Backend.Rescued;

    internal Backend Backend => _running?.Backend ?? throw new InvalidOperationException("The server is stopped.");

    /// <summary>Completes when requests are answered.</summary>
    /// <exception cref="ServerStartException">
    /// Also when the data folder is held: see <see cref="ServerEndpoints.FindAsync"/>.
    /// </exception>
    public static async Task<LumoServer> StartAsync(ServerOptions options)
    {
        options.Check();
        OpenFiles.Require();
        var server = new LumoServer(options);
        var (http, world, rooms) = (options.HttpPort, options.WorldPort, options.RoomPort);
        await server.InTurn(() => server.OpenAsync(options.Fresh, http, world, rooms)).ConfigureAwait(false);
        return server;
    }

    /// <summary>
    /// Ends all connections and frees ports and data folder, within 3 seconds. Harmless when stopped.
    /// </summary>
    public Task StopAsync() => InTurn(CloseAsync);

    /// <summary>Starts again on the same ports and data, after stopping if it runs.</summary>
    public Task RestartAsync() => InTurn(async () =>
    {
        await CloseAsync();
        await OpenAsync(fresh: false, Endpoints.Http.Port, Endpoints.World.Port, Endpoints.Rooms.Port);
    });

    public ValueTask DisposeAsync() => new(StopAsync());

    internal void Announce(SignInCode code) => CodeSent?.Invoke(code);

    // On the pool, so that a caller may block its own thread on the result.
    Task InTurn(Func<Task> step) => Task.Run(async () =>
    {
        await _turn.WaitAsync();
        try
        {
            await step();
        }
        finally
        {
            _turn.Release();
        }
    });

    async Task OpenAsync(bool fresh, int http, int world, int rooms)
    {
        Backend? backend = null;
        Listeners? listeners = null;
        try
        {
            backend = new Backend(this, fresh);
            listeners = new Listeners(backend, http, world, rooms);
            Endpoints = await listeners.StartAsync();
            backend.Folder.Publish(Endpoints);
            backend.Log.Write(
                $"Listening on {Endpoints.Http}; world {Endpoints.World.Port}, rooms {Endpoints.Rooms.Port}");
            if (DataFolder.IsFull(Options.DataFolder))
            {
                backend.Log.Write($"The disk of {Options.DataFolder} is full. Make some room: more and more will be refused.");
            }

            if (backend.Rescued is var (damaged, copy))
            {
                var opened = copy?.ToString("O") ?? "a new one";
                backend.Log.Write($"The database was damaged and lies in {damaged}. Opened: {opened}");
            }

            _running = (backend, listeners);
        }
        catch (Exception failure)
        {
            if (listeners != null) await listeners.DisposeAsync();
            if (backend != null) await backend.DisposeAsync();
            if (failure is not (IOException or UnauthorizedAccessException or SqliteException or SocketException))
            {
                throw;
            }

            var advice = DataFolder.IsFull(Options.DataFolder) ? " The disk is full. Make some room, and start again." : "";
            throw new ServerStartException(
                $"The server cannot start with the data in {Options.DataFolder}: {failure.Message}{advice}", failure);
        }
    }

    async Task CloseAsync()
    {
        if (_running is not var (backend, listeners)) return;

        _running = null;
        backend.BeginStop();
        await listeners.DisposeAsync();
        await backend.DisposeAsync();
    }
}
