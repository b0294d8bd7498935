using System.Net;
using System.Net.Sockets;
using Lumo.Protocol;
using Lumo.Protocol.Rooms;

namespace Lumo.Testing;

/// <summary>Another person on the room service, without an engine. It reads only while it is asked something.</summary>
public sealed class RoomPeer : IDisposable
{
    /// <summary>Only so that a broken test ends.</summary>
    static readonly TimeSpan Patience = TimeSpan.FromMinutes(2);

    readonly TcpClient _socket = new() { NoDelay = true };
    readonly NetworkStream _stream;
    readonly FrameReader _reader;
    List<Told> _heard = [];
    uint _lastId;

    public RoomPeer(IPEndPoint rooms)
    {
        _socket.Connect(rooms);
        _stream = _socket.GetStream();
        _reader = new FrameReader(_stream);
    }

    public void Send(Call call) => _stream.WriteFrame(call);

    /// <summary>The answer. None when the connection has ended instead.</summary>
    public async Task<Told?> AskAsync(Call call)
    {
        call.Id = ++_lastId;
        Send(call);
        while (await NextAsync().ConfigureAwait(false) is { } told)
        {
            if (told.Answers == call.Id) return told;
            _heard.Add(told);
        }

        return null;
    }

    /// <summary>What has come unasked since the last time, and everything that is on its way.</summary>
    public async Task<List<Told>> HearAsync()
    {
        await AskAsync(new Call { Ping = 1 }).ConfigureAwait(false);
        var heard = _heard;
        _heard = [];
        return heard;
    }

    /// <summary>Everything up to the end of the connection.</summary>
    public async Task<List<Told>> EndAsync()
    {
        while (await NextAsync().ConfigureAwait(false) is { } told) _heard.Add(told);
        return _heard;
    }

    /// <summary>To the service, a lost connection.</summary>
    public void Dispose() => _socket.Dispose();

    async Task<Told?> NextAsync()
    {
        using var patience = new CancellationTokenSource(Patience);
        try
        {
            if (await _reader.ReadAsync(patience.Token).ConfigureAwait(false) is not { } frame) return null;
            return frame.TryParse(Told.Parser, out var told, out var fault) ? told : throw new IOException(fault);
        }
        catch (IOException lost) when (lost.InnerException is SocketException)
        {
            return null;
        }
    }
}
