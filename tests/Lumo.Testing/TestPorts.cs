using System.Net;
using System.Net.Sockets;

namespace Lumo.Testing;

/// <summary>
/// Ports for servers that stop and start again, which nobody else may take meanwhile: each test process has a block of
/// them, below those that a server takes by itself.
/// </summary>
public static class TestPorts
{
    const int First = 4_000, Blocks = 7, PerBlock = 1_000;

    /// <summary>Whoever listens on the first port of a block has it. None when all are taken.</summary>
    static readonly TcpListener? Claim =
        Enumerable.Range(0, Blocks).Select(block => TryListen(First + block * PerBlock)).FirstOrDefault(one => one != null);

    static int _last;

    /// <summary>0, which stands for any port, when no block is left.</summary>
    public static int Next()
    {
        if (Claim == null) return 0;

        while (true)
        {
            var place = 1 + Interlocked.Increment(ref _last) % (PerBlock - 1);
            var port = ((IPEndPoint)Claim.LocalEndpoint).Port + place;
            using var probe = TryListen(port);
            if (probe != null) return port;
        }
    }

    static TcpListener? TryListen(int port)
    {
        var listener = new TcpListener(IPAddress.Loopback, port);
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
