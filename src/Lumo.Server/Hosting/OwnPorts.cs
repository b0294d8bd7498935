using System.Net;
using System.Net.Sockets;

namespace Lumo.Server.Hosting;

/// <summary>
/// The ports that servers of this process take when none is given. No other Lumo takes them, so a server that starts
/// anew finds its ports free.
/// </summary>
internal static class OwnPorts
{
    // Systems take the ports of outgoing connections from above.
    const int First = 12_000, End = 32_768, BlockSize = 128;

    /// <summary>Listens on the first port of the block as long as the process runs, which keeps others away.</summary>
    static readonly Lazy<Socket> Claim = new(ClaimBlock);

    static int _taken;

    public static int Next()
    {
        var turn = (uint)Interlocked.Increment(ref _taken) % (BlockSize - 1);
        return ((IPEndPoint)Claim.Value.LocalEndPoint!).Port + 1 + (int)turn;
    }

    static Socket ClaimBlock()
    {
        while (true)
        {
            var socket = new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
            try
            {
                var block = Random.Shared.Next((End - First) / BlockSize);
                socket.Bind(new IPEndPoint(IPAddress.Loopback, First + block * BlockSize));
                socket.Listen();
                return socket;
            }
            catch (SocketException failure) when (failure.SocketErrorCode == SocketError.AddressAlreadyInUse)
            {
                socket.Dispose();
            }
        }
    }
}
