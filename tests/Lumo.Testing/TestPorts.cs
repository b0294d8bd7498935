using System.Net;
using System.Net.Sockets;

namespace Lumo.Testing;

/// <summary>
/// Where servers of tests listen. Some stop and start again, and nobody else may take their ports meanwhile: each test
/// process has a loopback address of its own, and no port comes twice.
/// </summary>
public static class TestPorts
{
    const int First = 4_000, Addresses = 250;

    /// <summary>Whoever listens on the first port of an address has it.</summary>
    static readonly TcpListener Claim = Enumerable.Range(1, Addresses)
        .Select(number => TryListen(new([127, 0, (byte)number, 1]), First)).First(one => one != null)!;

    static int _last = First;

    public static IPAddress Address => ((IPEndPoint)Claim.LocalEndpoint).Address;

    public static int Next()
    {
        while (true)
        {
            // Some program may listen there on every address.
            var port = Interlocked.Increment(ref _last);
            using var probe = TryListen(Address, port);
            if (probe != null) return port;
        }
    }

    static TcpListener? TryListen(IPAddress address, int port)
    {
        var listener = new TcpListener(address, port);
        try
        {
            listener.Start();
            return listener;
        }
        catch (SocketException)
        {
            listener.Dispose();
            return null;
        }
    }
}
