/*
 * Compares how many messages a second pass through the client's world connection and through a
 * plain TcpClient. CompareRequests asks the real server and waits for answers; ComparePushes reads
 * prepared bytes that a RawPeer writes. Both hand two actions to Compare, which times them in turn
 * and judges the medians. The requests must come first, because ComparePushes leads the client's
 * socket away from the server.
 */
using System.Diagnostics;
using System.Net.Sockets;
using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.World;
using Google.Protobuf;
using Lumo.App;
using Lumo.Protocol;
using Lumo.Testing;

namespace Lumo.Benchmarks;

/// <summary>
/// The world connection beside a bare loop that only frames and parses the same messages. The two take turns, and
/// the medians are compared.
/// </summary>
sealed class SocketRun : ITimedRun
{
    /// <summary>
    /// Requests must be a multiple of InFlight, or AskInTurn would send fewer than the rate is
    /// reckoned with.
    /// </summary>
    const int Pushes = 300_000, Requests = 20_000, InFlight = 200, WarmUp = 8, Rounds = 21, LeastPercent = 60;

    public string Name => "socket";

    public string About => "frames a second through the world connection, beside a bare loop";

    public bool Run(string[] arguments)
    {
        using var client = new ClientBench();
        return CompareRequests(client) & ComparePushes(client);
    }

    static bool CompareRequests(ClientBench client)
    {
        Prefs.Set(LocalDataStore.UserTokenKey, client.Server.Switches.SignIn("13800000001").Token);
        ClientBench.Network.ConnectAndLogin();
        ClientBench.Until(() => ClientBench.Network.isLogin);

        using var bare = new TcpClient { NoDelay = true };
        bare.Connect(client.Server.Endpoints.World);
        var (stream, reader) = (bare.GetStream(), new FrameReader(bare.GetStream()));
        // Another account than the one the client is logged in with.
        var login = new LoginReq { Token = client.Server.Switches.SignIn("13800000002").Token };
        stream.WriteFrame(new LumoMsg { MsgType = LumoMsgType.LoginReq, Payload = login.ToByteString() });
        reader.Read();

        return Compare("requests", Requests, () => AskBare(stream, reader),
            () => ClientBench.Finish(Task.WhenAll(Enumerable.Range(0, InFlight).Select(_ => AskInTurn()))));
    }

    static void AskBare(Stream stream, FrameReader reader)
    {
        // Keeps at most 200 requests open: the first 200 turns only write, the following ones read
        // one answer before each write, and the last 200 only read. That makes 20000 of each.
        for (var i = 0; i < Requests + InFlight; i++)
        {
            if (i >= InFlight) Expect(BaseResp.Parser.ParseFrom(Next(LumoMsgType.ExitWorldResp, reader)).Code);
            if (i < Requests) stream.WriteFrame(new LumoMsg { Seq = (ulong)i + 1, MsgType = LumoMsgType.ExitWorldReq });
        }
    }

    static async Task AskInTurn()
    {
        // 200 of these run side by side with 100 requests each, which is the same load as in
        // AskBare.
        for (var i = 0; i < Requests / InFlight; i++)
        {
            Expect((await ClientBench.Network.SendRequest<ExitWorldModule>()).code);
        }
    }

    static void Expect(string? code)
    {
        if (code != LumoNetCode.OK) throw new InvalidOperationException($"A request ended with {code}.");
    }

    static bool ComparePushes(ClientBench client)
    {
        using var frames = new MemoryStream();
        // Made once and ahead of time, so that building the messages is not part of any rate.
        for (var i = 1ul; i <= Pushes; i++) frames.WriteFrame(MoveCounter.Move(i));
        var bytes = frames.ToArray();

        using RawPeer ofClient = new(), ofBare = new();
        client.ConnectTo(ofClient);
        using var bare = new TcpClient();
        bare.Connect(ofBare.EndPoint);
        ofBare.Accept();
        var reader = new FrameReader(bare.GetStream());

        return Compare("pushes", Pushes, () =>
        {
            // Written from another task, because the write blocks when the socket buffers are full
            // and nobody reads yet.
            Task.Run(() => ofBare.Stream.Write(bytes));
            for (var i = 0; i < Pushes; i++) MovePushReq.Parser.ParseFrom(Next(LumoMsgType.MovePushReq, reader));
        }, () =>
        {
            // A new counter starts at zero for each round, and it must be registered before the
            // first byte is sent, or early pushes would go uncounted.
            var moves = new MoveCounter();
            Task.Run(() => ofClient.Stream.Write(bytes));
            ClientBench.Until(() => moves.Count == Pushes);
        });
    }

    /// <summary>What such a message holds. The backend also tells news.</summary>
    static ByteString Next(LumoMsgType type, FrameReader reader)
    {
        while (true)
        {
            var message = LumoMsg.Parser.ParseFrom(reader.Read()!.Value.Body.Span);
            if (message.MsgType == type) return message.Payload;
        }
    }

    static bool Compare(string what, int count, Action bare, Action client)
    {
        // Both ways are timed in each round, so a machine that slows down affects both. The first
        // 8 pairs are dropped as warm-up, which leaves 21.
        var rounds = Enumerable.Range(0, WarmUp + Rounds).Select(_ => (Bare: Rate(bare), Client: Rate(client)))
            .ToList()[WarmUp..];
        var bareRate = Bench.Percentile(rounds.ConvertAll(round => round.Bare), 50);
        var clientRate = Bench.Percentile(rounds.ConvertAll(round => round.Client), 50);
        // 350000 against 500000 gives 70. It is rounded before it is compared, so 59.6 still
        // reaches 60.
        var percent = Math.Round(100 * clientRate / bareRate);
        Bench.Report($"{what} a second, bare loop", Math.Round(bareRate), "");
        Bench.Report($"{what} a second, client", Math.Round(clientRate), "");
        Bench.Report(
            $"{what}, client of bare, at least {LeastPercent}", percent, percent >= LeastPercent ? "%" : "% MISSED");
        return percent >= LeastPercent;

        double Rate(Action work)
        {
            var start = Stopwatch.GetTimestamp();
            work();
            return count / Stopwatch.GetElapsedTime(start).TotalSeconds;
        }
    }
}
