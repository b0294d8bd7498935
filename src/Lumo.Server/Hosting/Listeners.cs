using System.Net;
using System.Net.Sockets;
using Lumo.Server.Http;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Server.Kestrel.Core;
using Microsoft.AspNetCore.Server.Kestrel.Transport.Sockets;
using Microsoft.Extensions.Logging.Abstractions;
using Microsoft.Extensions.Options;

namespace Lumo.Server.Hosting;

/// <summary>
/// The three ports. Kestrel runs without the generic host, which would cost start-up time and take over the program's
/// signals.
/// </summary>
internal sealed class Listeners : IAsyncDisposable
{
    // Systems take the ports of outgoing connections from above. A port from below is still free after a restart.
    const int FirstPort = 12_000, EndOfPorts = 32_768;

    /// <summary>Bytes of a request that nobody has begun to read.</summary>
    const int MostUnread = 64 << 10;

    static readonly TimeSpan Grace = TimeSpan.FromSeconds(1);

    readonly Backend _backend;
    readonly KestrelServer _kestrel;
    readonly List<ListenOptions> _ports = [];

    public Listeners(Backend backend, int http, int world, int rooms)
    {
        _backend = backend;
        if (!IPAddress.TryParse(backend.Options.Bind, out var address))
        {
            throw new ServerStartException($"Bind: \"{backend.Options.Bind}\" is no IP address.");
        }
        if (!IPAddress.IsLoopback(address))
        {
            backend.Log.Write(
                $"Warning: listening on {address}. Other machines can connect, and nothing is encrypted.");
        }

        var options = new KestrelServerOptions { AddServerHeader = false };
        options.Limits.MaxRequestBodySize = null;
        options.ConfigureEndpointDefaults(port => port.Use(Admit));
        options.Listen(address, http, port =>
        {
            port.Protocols = HttpProtocols.Http1;
            _ports.Add(port);
        });
        options.Listen(address, world, port => ServeRaw(port, backend.Routes.WorldSocket, "world"));
        options.Listen(address, rooms, port => ServeRaw(port, backend.Routes.RoomSocket, "room"));

        var transport = new SocketTransportOptions { CreateBoundListenSocket = Bind, MaxReadBufferSize = MostUnread };
        var sockets = new SocketTransportFactory(Options.Create(transport), NullLoggerFactory.Instance);
        _kestrel = new KestrelServer(Options.Create(options), sockets, NullLoggerFactory.Instance);
    }

    public async Task<ServerEndpoints> StartAsync()
    {
        await _kestrel.StartAsync(new Dispatcher(_backend), CancellationToken.None);
        return new(Reachable(_ports[0]), Reachable(_ports[1]), Reachable(_ports[2]));
    }

    public async ValueTask DisposeAsync()
    {
        using var patience = new CancellationTokenSource(Grace);
        await _kestrel.StopAsync(patience.Token);
        _kestrel.Dispose();
    }

    static Socket Bind(EndPoint wanted)
    {
        if (wanted is not IPEndPoint { Port: 0 } any) return SocketTransportOptions.CreateDefaultBoundListenSocket(wanted);

        while (true)
        {
            try
            {
                return SocketTransportOptions.CreateDefaultBoundListenSocket(
                    new IPEndPoint(any.Address, Random.Shared.Next(FirstPort, EndOfPorts)));
            }
            catch (SocketException failure) when (failure.SocketErrorCode == SocketError.AddressAlreadyInUse)
            {
                // Another one, then.
            }
        }
    }

    static IPEndPoint Reachable(ListenOptions port)
    {
        var bound = port.IPEndPoint!;
        var isEverywhere = bound.Address.Equals(IPAddress.Any) || bound.Address.Equals(IPAddress.IPv6Any);
        return isEverywhere ? new(IPAddress.Loopback, bound.Port) : bound;
    }

    ConnectionDelegate Admit(ConnectionDelegate serve) => async connection =>
    {
        var share = _backend.Shares.Of(connection);
        try
        {
            if (share.Connect()) await serve(connection);
        }
        finally
        {
            share.Disconnect();
        }
    };

    void ServeRaw(ListenOptions port, ConnectionDelegate? serve, string name)
    {
        _ports.Add(port);
        port.Run(async connection =>
        {
            using var onStop = _backend.Stopping.Register(connection.Abort);
            if (serve != null) await serve(connection);
            else _backend.Log.Write($"Closed a connection: this server has no {name} service.");
        });
    }
}
