/*
 * Runs the server as a process of its own on the test's data folder, kills it amid its work and
 * checks what the next start finds. The Server of the base class is stopped first, because two
 * can't share a folder. StartAlone launches the process and AddressOf waits until it listens.
 * KillAfter drives several calls side by side until enough answers have come, then kills; the
 * second test has its own loop and kills after one reward.
 */
using System.Diagnostics;
using System.Net;
using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.World;
using Lumo.Testing;

namespace Lumo.Server.Tests;

public class KillTests : ServerTest
{
    const int Rounds = 3;
    const int Diamonds = 300;

    /// <summary>By which the process lives, too.</summary>
    private protected override void Configure(ServerOptions options) => options.Clock = TimeProvider.System;

    [Fact]
    public async Task A_killed_process_keeps_all_it_confirmed_and_nothing_by_halves()
    {
        var users = new[] { Person(), Person(), Person() };
        // Asked for while Server still runs; the later processes accept the key because they work
        // on the same folder.
        var key = await StorageKey(users[0]);
        await Server.StopAsync();
        var confirmed = new int[users.Length];
        var stored = new List<int>();
        var nextFile = 1000;

        // Counts only after the answer has come, so confirmed is what the client knows for sure.
        // Each user has one loop and one slot, which is why the plain increment needs no lock.
        async Task Convert(IPEndPoint server, int user)
        {
            var form = Form(("consumePropertyType", 2), ("targetPropertyType", 1), ("targetPropertyAmount", 10));
            (await SendTo(server, "POST", "api", "/user/property/conversion", users[user], form)).Ok();
            confirmed[user]++;
        }

        async Task Store(IPEndPoint server)
        {
            // The size is also the file's name, so the expected bytes can be made again from the
            // name after the kills.
            var size = nextFile++;
            var picture = new ByteArrayContent(Jpeg(size));
            (await SendTo(server, "PUT", "lumo-image-001.store", $"/stream/{size}.jpg", null, picture, key)).Ok();
            stored.Add(size);
        }

        for (var round = 0; round < Rounds; round++)
        {
            // Kills after 20, 27 and 34 answers, so that the rounds are cut off at different
            // points.
            await KillAfter(20 + 7 * round,
                server => Convert(server, 0), server => Convert(server, 1), server => Convert(server, 2), Store);
        }

        await using var after = await LumoServer.StartAsync(Server.Options);
        foreach (var (user, count) in users.Zip(confirmed))
        {
            var wallet = (await SendTo(after.Endpoints.Http, "POST", "api", "/user/property", user, null)).Json;
            var spent = Diamonds - (int)wallet["diamond"]!;
            // In each round one conversion per user may be booked without its answer arriving.
            // With 22 confirmed, 22 to 25 diamonds may be gone.
            Assert.InRange(spent, count, count + Rounds);
            // Each diamond must have brought its 10 coins; a conversion booked by halves would
            // break this sum.
            Assert.Equal(2000 + 10 * spent, (int)wallet["coin"]!);
        }

        for (var size = 1000; size < nextFile; size++)
        {
            var file = await SendTo(after.Endpoints.Http, "GET", "img", $"/stream/{size}.jpg", null, null);
            // A confirmed picture must be there and whole. An unconfirmed one may be missing, but
            // never partly stored.
            if (stored.Contains(size) || file.Status != 404) Assert.Equal(Jpeg(size), file.Bytes);
        }
    }

    [Fact]
    public async Task A_killed_process_keeps_where_people_are_and_books_their_leaves_once()
    {
        var ada = Person();
        await Server.StopAsync();
        for (var round = 1; round <= Rounds; round++)
        {
            using var process = StartAlone();
            try
            {
                await AddressOf(process);
                var endpoints = (await ServerEndpoints.FindAsync(Server.Options.DataFolder))!;
                using var client = new ScriptedClient(endpoints.World);
                var held = (await client.SignInAsync(ada.Token)).ReenterWorldType;
                // Only from the second round on is there a place from an earlier life of the
                // process to return to.
                Assert.Equal(round > 1, held == ReenterWorldTypeEnum.Available);
                if (round == 1) await client.ResultAsync(LumoMsgType.EnterMapReq, new EnterMapReq { MapId = 3 });
                var place = await client.AskAsync<GetUserWorldInfoResp>(LumoMsgType.GetUserWorldInfoReq);
                // Each round earns 4 leaves, so the rounds begin with 50, 54 and 58. A lost reward
                // or one booked twice would show here.
                Assert.Equal(50u + 4 * (uint)(round - 1), place.UserWorldInfo.LeafCount);
                // Ada took a seat in the round before, and the new process must not count it as
                // still taken.
                Assert.All(place.UserWorldInfo.RoomElementInfo, info => Assert.Empty(info.SeatInfo));

                var clover = new ElementInteractReq { MapId = 3, ElementId = 304, SeatId = 1 };
                Assert.Equal("0", (await client.ResultAsync(LumoMsgType.ElementInteractReq, clover)).Code);
                // Waits for the reward, so that the kill comes after the leaves were announced.
                await client.PushAsync<ElementInteractRewardPushReq>(LumoMsgType.ElementInteractRewardPushReq);
            }
            finally
            {
                process.Kill();
                await process.WaitForExitAsync();
            }
        }
    }

    /// <summary>
    /// Repeats the calls side by side. The kill comes right after an answer, while the others are in the middle of theirs.
    /// </summary>
    async Task KillAfter(int answers, params Func<IPEndPoint, Task>[] calls)
    {
        using var process = StartAlone();
        try
        {
            var server = await AddressOf(process);
            var count = 0;
            await Task.WhenAll(calls.Select(async call =>
            {
                try
                {
                    while (true)
                    {
                        await call(server);
                        // The atomic count lets exactly one loop see the wanted number and kill.
                        // Failed requests before that number aren't caught below and fail the
                        // test.
                        if (Interlocked.Increment(ref count) == answers) process.Kill();
                    }
                }
                catch (HttpRequestException) when (count >= answers)
                {
                    // The server is gone. Its exit is awaited only below: several waits at once can hang.
                }
            }));
        }
        finally
        {
            // Needed when a call fails before the wanted number of answers, as the process would
            // otherwise live on and hold the folder.
            process.Kill();
            await process.WaitForExitAsync();
        }
    }

    /// <summary>
    /// Port 0 takes free ports at each start, so the address has to be looked up every time. The
    /// long hold keeps a person's place from lapsing between two rounds.
    /// </summary>
    Process StartAlone() => Process.Start(new ProcessStartInfo(Path.Combine(AppContext.BaseDirectory, "Lumo.Server"),
        ["--data", Server.Options.DataFolder, "--http", "0", "--world", "0", "--rooms", "0", "--residents", "off",
            "--PlaceHoldSeconds", "3600"])
    {
        RedirectStandardOutput = true,
    })!;

    async Task<IPEndPoint> AddressOf(Process process)
    {
        // ReadLineAsync gives null once the process has closed its output, so a failed start ends
        // in the exception instead of an endless wait.
        while (await process.StandardOutput.ReadLineAsync() is { } line)
        {
            if (line.StartsWith("Listening")) return (await ServerEndpoints.FindAsync(Server.Options.DataFolder))!.Http;
        }

        throw new InvalidOperationException("The server ended before it listened.");
    }
}
