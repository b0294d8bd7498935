using System.Net;
using System.Net.Sockets;

namespace Lumo.Testing;

/// <summary>Stands where a server should be and sends whatever bytes it is told to.</summary>
public sealed class RawPeer : IDisposable
{
    const int PatienceMilliseconds = 30_000;

    readonly TcpListener _listener = new(IPAddress.Loopback, 0);
    NetworkStream? _stream;

    public RawPeer() => _listener.Start();

    public IPEndPoint EndPoint => (IPEndPoint)_listener.LocalEndpoint;

    /// <summary>The connection accepted last.</summary>
    public NetworkStream Stream => _stream ?? throw new InvalidOperationException("Nobody has connected.");

    /// <summary>Takes the next connection in place of the present one. Call it once the client has connected.</summary>
    public void Accept()
    {
        _stream?.Dispose();
        var socket = _listener.AcceptSocket();
        (socket.NoDelay, socket.ReceiveTimeout, socket.SendTimeout) =
            (true, PatienceMilliseconds, PatienceMilliseconds);
        _stream = new NetworkStream(socket, ownsSocket: true);
    }

    public void Dispose()
    {
        _stream?.Dispose();
        _listener.Dispose();
    }
}
