using System.Net;
using System.Net.Sockets;
using Com.Orvin.Protobuf.Common;
using Google.Protobuf;
using Lumo.Protocol;

namespace Lumo.Testing;

/// <summary>
/// Another person on the world socket, without an engine; a test may have any number. It acknowledges pushes as the
/// application does and sends nothing else unasked, not even heartbeats. Engine tests wait for its tasks with
/// <c>Finish</c>.
/// </summary>
public sealed class ScriptedClient : IDisposable
{
    /// <summary>Only so that a broken test ends.</summary>
    static readonly TimeSpan Patience = TimeSpan.FromMinutes(2);

    readonly TcpClient _socket = new() { NoDelay = true };
    readonly NetworkStream _stream;
    readonly Lock _writing = new();
    readonly List<LumoMsg> _received = [];
    readonly List<LumoMsg> _unclaimed = [];
    readonly Task _reading;
    TaskCompletionSource _arrival = new(TaskCreationOptions.RunContinuationsAsynchronously);

    // Beyond 63 bits, so that a server that narrows the number is noticed.
    ulong _lastSeq = 1UL << 63;

    /// <summary>Connects; the test signs in, or doesn't.</summary>
    public ScriptedClient(IPEndPoint world, bool probe = true)
    {
        _socket.Connect(world);
        _stream = _socket.GetStream();
        if (probe) SendBytes(FrameWriter.Probe);
        _reading = Task.Run(ReadAsync);
    }

    /// <summary>Everything that has come so far, in its order.</summary>
    public LumoMsg[] Received
    {
        get
        {
            lock (_received)
            {
                return [.. _received];
            }
        }
    }

    /// <summary>Everything that has come so far is forgotten: for long runs.</summary>
    public void Forget()
    {
        lock (_received)
        {
            _received.Clear();
            _unclaimed.Clear();
        }
    }

    public bool IsOpen => !_reading.IsCompleted;

    /// <summary>Connects and signs in, or fails.</summary>
    public static async Task<ScriptedClient> JoinAsync(IPEndPoint world, string token)
    {
        var client = new ScriptedClient(world);
        var result = (await client.SignInAsync(token).ConfigureAwait(false)).Resp;
        if (result.Code == "0") return client;

        client.Dispose();
        throw new InvalidOperationException($"The sign-in was refused: {result}");
    }

    public Task<LoginResp> SignInAsync(string token) =>
        AskAsync<LoginResp>(LumoMsgType.LoginReq, new LoginReq { Token = token });

    /// <summary>When it is answered, everything that the server queued for this client before has come too.</summary>
    public Task<HeartBeatResp> BeatAsync(int version = 0, int channel = 20000) =>
        AskAsync<HeartBeatResp>(
            LumoMsgType.HeartBeatReq, new HeartBeatReq { AppVersion = version, AppChannel = channel });

    public async Task<T> AskAsync<T>(LumoMsgType type, IMessage? request = null) where T : IMessage<T>, new() =>
        Parse<T>(await ReplyAsync(Send(type, request)).ConfigureAwait(false));

    /// <summary>The result of a request, whichever shape its reply has.</summary>
    public async Task<BaseResp> ResultAsync(LumoMsgType type, IMessage? request = null) =>
        ResultOf(await ReplyAsync(Send(type, request)).ConfigureAwait(false));

    public static BaseResp ResultOf(LumoMsg reply) =>
        reply.MsgType.IsBareResult() ? Parse<BaseResp>(reply) : Parse<TemplateResp>(reply).Resp;

    public Task<LumoMsg> ReplyAsync(ulong seq) => ClaimAsync(message => message.AckId == seq);

    /// <summary>The oldest push of the type that has not been asked for yet.</summary>
    public async Task<T> PushAsync<T>(LumoMsgType type) where T : IMessage<T>, new() =>
        Parse<T>(await ClaimAsync(message => message.MsgType == type).ConfigureAwait(false));

    /// <summary>Completes when the connection has ended.</summary>
    public Task EndAsync() => _reading.WaitAsync(Patience);

    /// <summary>Answers the number that a reply will name.</summary>
    public ulong Send(LumoMsgType type, IMessage? message = null, ulong ackId = 0) =>
        SendPayload(type, message?.ToByteArray(), ackId);

    public ulong SendPayload(LumoMsgType type, ReadOnlySpan<byte> payload, ulong ackId = 0)
    {
        lock (_writing)
        {
            var bytes = ByteString.CopyFrom(payload);
            _stream.WriteFrame(new LumoMsg { Seq = ++_lastSeq, MsgType = type, Payload = bytes, AckId = ackId });
            return _lastSeq;
        }
    }

    public void SendBytes(ReadOnlySpan<byte> bytes)
    {
        lock (_writing)
        {
            _stream.Write(bytes);
        }
    }

    /// <summary>To the server, a lost connection.</summary>
    public void Dispose() => _socket.Dispose();

    static T Parse<T>(LumoMsg message) where T : IMessage<T>, new() =>
        new MessageParser<T>(() => new T()).ParseFrom(message.Payload);

    async Task<LumoMsg> ClaimAsync(Predicate<LumoMsg> wanted)
    {
        while (true)
        {
            var ended = _reading.IsCompleted;
            Task arrival;
            lock (_received)
            {
                if (_unclaimed.FindIndex(wanted) is >= 0 and var index)
                {
                    var message = _unclaimed[index];
                    _unclaimed.RemoveAt(index);
                    return message;
                }

                arrival = _arrival.Task;
            }
            if (ended) throw new IOException("The connection has ended.", _reading.Exception);

            await Task.WhenAny(arrival, _reading).WaitAsync(Patience).ConfigureAwait(false);
        }
    }

    async Task ReadAsync()
    {
        var reader = new FrameReader(_stream);
        try
        {
            while (await reader.ReadAsync() is { } frame)
            {
                if (!frame.TryParse(LumoMsg.Parser, out var message, out var fault))
                {
                    throw new InvalidDataException(fault);
                }
                Take(message);
            }
        }
        catch (Exception failure)
            when (failure is IOException { InnerException: SocketException } or ObjectDisposedException)
        {
            Dispose();
        }
    }

    void Take(LumoMsg message)
    {
        if (message.MsgType.AcknowledgementType() is { } type)
        {
            var payload = type == LumoMsgType.BasePushResp ? new BasePushResp { AckId = message.Seq } : null;
            Send(type, payload, message.Seq);
        }

        lock (_received)
        {
            _received.Add(message);
            _unclaimed.Add(message);
            _arrival.SetResult();
            _arrival = new(TaskCreationOptions.RunContinuationsAsynchronously);
        }
    }
}
