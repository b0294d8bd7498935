using System.Diagnostics;
using System.Threading.Channels;
using Google.Protobuf;
using Lumo.Protocol;
using Lumo.Server.World;
using Microsoft.AspNetCore.Connections;

namespace Lumo.Server.Hosting;

/// <summary>
/// One connection that carries frames. Its reader only parses and queues and its writer only drains; everything else
/// belongs to the world loop.
/// </summary>
internal abstract class Link<TIn, TOut>(
    Backend backend, ConnectionContext connection, string name, MessageParser<TIn> parser, TimeSpan idleLimit)
    where TIn : class, IMessage<TIn>
    where TOut : class, IMessage<TOut>
{
    const int MaxFrameLength = 1 << 20;
    const int MaxComplaints = 5;

    /// <summary>
    /// Bytes that may wait in both directions together; a peer that floods or does not read is cut off.
    /// </summary>
    const int MaxBacklog = 16 << 20;

    /// <summary>What a waiting message costs beside its bytes, so that tiny ones count too.</summary>
    const int MessageOverhead = 256;

    /// <summary>
    /// What takes up as much as a request over HTTP: so many messages, so many bytes on the lines of all who hear of them, or
    /// so much of the loop.
    /// </summary>
    const double RequestMessages = 10, RequestBytes = 16 << 10, RequestSeconds = 0.01;

    readonly Channel<TOut> _outgoing = Channel.CreateUnbounded<TOut>(new() { SingleReader = true });
    readonly Lane _lane = new(backend.World);
    volatile bool _isOver;
    bool _isSlowed;
    long _backlog;
    int _complaints;

    protected Backend Backend => backend;

    /// <summary>Whose share its messages take up. Who is not signed in shares that of the address.</summary>
    public Share Share { get; set; } = backend.Shares.Of(connection);

    /// <summary>Runs until the connection has ended. Both callbacks run in the world loop.</summary>
    public async Task ServeAsync(Action<TIn> receive, Action end)
    {
        using var idle = backend.Options.Clock.CreateTimer(_ => Abort(), null, idleLimit, Timeout.InfiniteTimeSpan);
        var writing = WriteAsync();
        try
        {
            await ReadAsync(idle, receive);
        }
        catch (MalformedFrameException malformed)
        {
            Complain($"closed: {malformed.Message}");
        }
        catch (Exception failure) when (failure is IOException or OperationCanceledException)
        {
            Abort();
        }
        finally
        {
            _isOver = true;
            _lane.Post(() =>
            {
                Close();
                end();
                return TimeSpan.Zero;
            });
            await writing;
        }
    }

    /// <summary>Ends the connection when what is queued has left.</summary>
    public void Close() => _outgoing.Writer.TryComplete();

    /// <summary>Ends it now. From any thread.</summary>
    public void Abort()
    {
        Close();
        connection.Abort();
    }

    /// <summary>Logs the first few faults of a peer, so that none can fill the disk.</summary>
    public void Complain(string text)
    {
        if (Interlocked.Increment(ref _complaints) <= MaxComplaints)
        {
            backend.Log.Write($"Connection {connection.ConnectionId} {text}");
        }
    }

    protected void Send(TOut message)
    {
        var weight = Weight(message);
        backend.World.BytesSent += weight - MessageOverhead;
        if (Reserve(weight)) _outgoing.Writer.TryWrite(message);
    }

    /// <summary>Asked by the writer, for each message once: whether it has waited too long to be of use.</summary>
    protected virtual bool IsStale(TOut message) => false;

    static int Weight(IMessage message) => message.CalculateSize() + MessageOverhead;

    bool Reserve(int weight)
    {
        if (Interlocked.Add(ref _backlog, weight) <= MaxBacklog) return true;

        Complain("closed: too much is waiting.");
        Abort();
        return false;
    }

    void Free(int weight) => Interlocked.Add(ref _backlog, -weight);

    async Task ReadAsync(ITimer idle, Action<TIn> receive)
    {
        // What is passed on to others holds nothing that only its sender knows.
        var known = parser.WithDiscardUnknownFields(true);
        var reader = new FrameReader(connection.Transport.Input.AsStream(leaveOpen: true), MaxFrameLength);
        while (await reader.ReadAsync() is { } frame)
        {
            if (frame.Length < 0) throw new MalformedFrameException("A frame's length is beyond 32 bits.");
            if (frame.Length == 0) continue;
            if (!frame.TryParse(known, out var message, out var fault))
            {
                Complain($"dropped a frame: {fault}");
                continue;
            }
            var weight = Weight(message);
            if (!Reserve(weight)) return;

            idle.Change(idleLimit, Timeout.InfiniteTimeSpan);
            _lane.Post(() =>
            {
                Free(weight);
                return Take(message, receive);
            });
        }
    }

    /// <summary>Answers how long the next one has to wait.</summary>
    TimeSpan Take(TIn message, Action<TIn> receive)
    {
        // Who floods and goes is not heard to the end.
        if (_isOver && _isSlowed) return TimeSpan.Zero;

        var (began, sent) = (Stopwatch.GetTimestamp(), backend.World.BytesSent);
        receive(message);
        var (seconds, bytes) = (Stopwatch.GetElapsedTime(began).TotalSeconds, backend.World.BytesSent - sent);
        var rest = Share.Spend(1 / RequestMessages + bytes / RequestBytes + seconds / RequestSeconds, name);
        _isSlowed |= rest > TimeSpan.Zero;
        return rest;
    }

    async Task WriteAsync()
    {
        const int BatchBytes = 64 << 10;
        var output = connection.Transport.Output;
        try
        {
            while (await _outgoing.Reader.WaitToReadAsync())
            {
                while (output.UnflushedBytes < BatchBytes && _outgoing.Reader.TryRead(out var message))
                {
                    if (!IsStale(message)) output.WriteFrame(message);
                    Free(Weight(message));
                }
                if ((await output.FlushAsync()).IsCompleted) break;
            }

            await output.CompleteAsync();
        }
        catch (Exception failure) when (failure is IOException or OperationCanceledException)
        {
            Abort();
        }
    }
}
