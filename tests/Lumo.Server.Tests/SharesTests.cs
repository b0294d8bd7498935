/*
 * Checks that a flood slows down its own sender and leaves others their turn. One test floods the
 * server with HTTP requests under a low rate, the other fills one lane of the world with work and
 * looks at the order in which two lanes were served.
 */
using Lumo.Server.Tests.World;
using Lumo.Server.World;

namespace Lumo.Server.Tests;

/// <summary>Who asks for more than their share waits. Nobody is refused, and nobody else notices.</summary>
public sealed class SharesTests : WorldTest
{
    private protected override void Configure(ServerOptions options)
    {
        base.Configure(options);
        options.RequestRate = 10;
    }

    [Fact]
    public async Task Who_asks_too_much_waits_and_the_log_says_so_once()
    {
        var (ada, bo) = (Person("Ada"), Person("Bo"));
        // Sends rounds of 100 until the log speaks; slowed requests must still succeed.
        while (!Log.Any(line => line.StartsWith("Slowed down")))
        {
            var replies = await Task.WhenAll(Enumerable.Range(0, 100).Select(_ => Get(ada, "/notice/count")));
            Assert.All(replies, reply => reply.Ok());
        }

        await Task.WhenAll(Get(ada, "/notice/count"), Get(bo, "/notice/count"));
        Assert.Contains($"{ada.Id}", Assert.Single(Log, line => line.StartsWith("Slowed down")));
    }

    [Fact]
    public async Task Between_two_long_works_of_one_connection_everybody_else_has_a_turn()
    {
        var done = new List<string>();
        var (flood, other) = (new Lane(Server.Backend.World), new Lane(Server.Backend.World));
        await InWorld(() =>
        {
            for (var i = 0; i < 100; i++) flood.Post(() => Do("flood", TimeSpan.Zero));
            other.Post(() => Do("other", TimeSpan.FromSeconds(0.5)));
            other.Post(() => Do("after a rest", TimeSpan.Zero));
            return true;
        });
        while (await InWorld(() => done.Count) < 102) await Task.Delay(10, TestContext.Current.CancellationToken);
        // Index 1 means that one of the 100 waiting works ran before the other lane's turn. The
        // rest of half a second then holds back that lane's second work, up to the last index,
        // 101, at the latest.
        Assert.Equal(1, done.IndexOf("other"));
        Assert.InRange(done.IndexOf("after a rest"), 5, 101);

        TimeSpan Do(string what, TimeSpan rest)
        {
            done.Add(what);
            Thread.Sleep(1);
            return rest;
        }
    }
}
