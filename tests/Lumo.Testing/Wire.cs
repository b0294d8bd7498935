using System.Net;
using System.Net.Sockets;
using Com.Orvin.Protobuf.Common;
using Lumo.Protocol;

namespace Lumo.Testing;

/// <summary>The cable between a client and the world socket, which breaks when it is told to.</summary>
public sealed class Wire : IDisposable
{
    readonly TcpListener _listener = new(IPAddress.Loopback, 0);
    readonly IPEndPoint _world;
    readonly Lock _lock = new();
    List<TcpClient> _ends = [];
    LumoMsgType? _weakAt;

    public Wire(IPEndPoint world)
    {
        _world = world;
        _listener.Start();
        Task.Run(AcceptAsync);
    }

    public IPEndPoint EndPoint => (IPEndPoint)_listener.LocalEndpoint;

    /// <summary>It waits for no message that breaks it.</summary>
    public bool IsSound => _weakAt == null;

    /// <summary>Breaks now. The next connection holds again.</summary>
    public void Cut()
    {
        lock (_lock)
        {
            _ends.ForEach(end => end.Dispose());
            _ends = [];
        }
    }

    /// <summary>Breaks at the next message of this type, from either side, which is lost with it.</summary>
    public void CutAt(LumoMsgType type) => _weakAt = type;

    public void Dispose()
    {
        _listener.Dispose();
        Cut();
    }

    async Task AcceptAsync()
    {
        while (true)
        {
            TcpClient client;
            try
            {
                client = await _listener.AcceptTcpClientAsync();
            }
            catch (Exception over) when (over is SocketException or ObjectDisposedException)
            {
                return;
            }

            _ = CarryAsync(client);
        }
    }

    async Task CarryAsync(TcpClient client)
    {
        using var near = client;
        using var far = new TcpClient { NoDelay = true };
        near.NoDelay = true;
        try
        {
            await far.ConnectAsync(_world);
            lock (_lock)
            {
                _ends.AddRange([near, far]);
            }

            var (there, back) = (PumpAsync(near.GetStream(), far.GetStream()), PumpAsync(far.GetStream(), near.GetStream()));
            await Task.WhenAny(there, back);
        }
        catch (SocketException)
        {
            // Nobody is there, so the client is not taken either.
        }
    }

    async Task PumpAsync(NetworkStream from, NetworkStream to)
    {
        try
        {
            var reader = new FrameReader(from);
            while (await reader.ReadAsync() is { } frame)
            {
                if (!frame.TryParse(LumoMsg.Parser, out var message, out var fault)) throw new IOException(fault);
                if (frame.Length == 0) to.Write(FrameWriter.Probe);
                else if (message.MsgType != _weakAt) to.WriteFrame(message);
                else
                {
                    _weakAt = null;
                    Cut();
                }
            }
        }
        catch (Exception over) when (over is IOException or ObjectDisposedException)
        {
        }
    }
}
