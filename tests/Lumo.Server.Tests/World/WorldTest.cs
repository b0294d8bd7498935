using System.Collections.Concurrent;
using Lumo.Protocol;
using Lumo.Server.World;
using Lumo.Testing;
using Microsoft.Extensions.Time.Testing;

namespace Lumo.Server.Tests.World;

/// <summary>People who are in the maps together, on a clock of their own.</summary>
public abstract class WorldTest : ServerTest
{
    internal const ulong Plaza = 1, Harbour = 2, Garden = 3, Snow = 4;

    readonly List<ScriptedClient> _clients = [];

    /// <summary>Seconds that pass at once: less than a connection may be silent.</summary>
    private protected virtual double Step => 30;

    /// <summary>Everybody's: it gives the language.</summary>
    internal int Channel { get; set; } = 20000;

    /// <summary>Begins at noon, so that no day ends within a test.</summary>
    internal FakeTimeProvider Clock { get; } = new(new(DateTime.UtcNow.Date.AddHours(12), TimeSpan.Zero));

    internal ConcurrentQueue<string> Log { get; } = new();

    private protected override void Configure(ServerOptions options) =>
        (options.Clock, options.Log, options.RequestRate) = (Clock, Log.Enqueue, int.MaxValue);

    /// <summary>Signed in, in no map.</summary>
    internal Task<Walker> Connect(string name) => Connect(Person(name), name);

    internal async Task<Walker> Connect(User user, string name)
    {
        var client = await ScriptedClient.JoinAsync(Server.Endpoints.World, user.Token);
        await client.BeatAsync();
        _clients.Add(client);
        return new(client, user, name);
    }

    /// <summary>Signed in and walking about in a map.</summary>
    internal async Task<Walker> Arrive(string name, ulong map = Plaza)
    {
        var walker = await Connect(name);
        await walker.Enter(map);
        return walker;
    }

    internal void Befriend(Walker one, Walker other) => Sql(
        "INSERT INTO friendship (low, high, at) VALUES (min(?1, ?2), max(?1, ?2), 0)", one.User.Id, other.User.Id);

    /// <summary>On the room service, in no room.</summary>
    internal async Task<RoomPeer> Greet(User user)
    {
        var peer = new RoomPeer(Server.Endpoints.Rooms);
        await peer.AskAsync(new()
        {
            Hello = new()
            {
                Version = RoomProtocol.Version, App = Server.Options.RoomApp, Token = Server.Options.RoomToken,
                User = $"{user.Id}", Session = user.Token,
            },
        });
        return peer;
    }

    /// <summary>The connection breaks, and both ends know.</summary>
    internal async Task Lose(Walker walker)
    {
        Switches.Do("drop-socket", $"{walker.Id}");
        await walker.Client.EndAsync();
        while (await InWorld(() => Server.Backend.Area<Visitors>().Find(walker.User.Id)?.Link != null))
            await Task.Delay(10, TestContext.Current.CancellationToken);
    }

    /// <summary>After everything that the world has to do already.</summary>
    internal Task<T> InWorld<T>(Func<T> work)
    {
        var task = new Task<T>(work, TaskCreationOptions.RunContinuationsAsynchronously);
        Server.Backend.World.Post(task.RunSynchronously);
        return task;
    }

    /// <summary>Lets time pass for the server, and what is due then happen.</summary>
    internal async Task Wait(double seconds)
    {
        for (; seconds > 0; seconds -= Step)
        {
            var open = _clients.Where(client => client.IsOpen);
            await Task.WhenAll(open.Select(client => client.BeatAsync(channel: Channel)));
            await InWorld(() =>
            {
                Clock.Advance(TimeSpan.FromSeconds(Math.Min(seconds, Step)));
                return true;
            });
            await InWorld(() => true);
        }
    }

    /// <summary>Lets time pass until it has come. What residents do takes now longer and now shorter.</summary>
    internal async Task<T> Await<T>(Task<T> news)
    {
        for (var seconds = 0.0; !news.IsCompleted; seconds += Step)
        {
            Assert.True(seconds < 300, $"No {typeof(T).Name} has come.");
            await Wait(Step);
        }

        return await news;
    }

    /// <summary>Nobody has seen a handler fail.</summary>
    internal void NothingFailed() =>
        Assert.DoesNotContain(Log, line => line.Contains("Exception") || line.Contains("failed"));
}
