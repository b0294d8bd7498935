using System.Collections.Concurrent;
using System.Diagnostics;
using Lumo.Server;
using Lumo.Server.Catalogue;
using Lumo.Testing;

namespace Lumo.Benchmarks;

/// <summary>
/// A backend in a process of its own, with its residents, who do at once what they plan. The attackers are a team; the
/// others know nobody.
/// </summary>
sealed class AttackedBackend : IDisposable
{
    const int Attackers = 4, Others = 2;

    /// <summary>A year brings so many.</summary>
    const int Posts = 10_000;

    readonly TempFolder _data = new();
    readonly SmallDisk? _disk;
    readonly Process _process;

    public AttackedBackend(bool hasLittleRoom)
    {
        if (hasLittleRoom) _disk = new(_data.Path);
        var options = new ServerOptions { DataFolder = _data["server"], Residents = ResidentMode.Off };
        var server = LumoServer.StartAsync(options).GetAwaiter().GetResult();
        var outfit = File.ReadAllText(Path.Combine(ContentFolders.Source, "avatar/outfits/resident_1002.json"));
        var accounts = Enumerable.Range(0, Attackers + Others)
            .Select(number => server.Switches.SignIn($"{13800000001 + number}", $"Person {number}", outfit)).ToList();
        server.Backend.Db.Write(sql =>
        {
            sql.Run("""
                WITH RECURSIVE more (number) AS (SELECT 1 UNION ALL SELECT number + 1 FROM more WHERE number < ?1)
                INSERT INTO post (account, type, word, stream, created, updated)
                SELECT account, type, word, stream, created - number, updated FROM more JOIN post ON id = 1 + number % 50
                """, Posts);
            foreach (var account in accounts[..Attackers])
            {
                sql.Run("INSERT INTO team_member (team, account) VALUES (1, ?1)", account.Id);
                sql.Run("INSERT INTO post_seen (account, post) SELECT ?1, id FROM post", account.Id);
            }
        });
        FriendlyResidents = [.. server.Backend.Residents.All
            .Where(resident => resident.Manner == Manner.Friendly).Select(resident => resident.Id)];
        server.StopAsync().GetAwaiter().GetResult();

        _process = Process.Start(new ProcessStartInfo("dotnet",
        [
            typeof(LumoServer).Assembly.Location, "--data", options.DataFolder, "--http", "0", "--world", "0", "--rooms", "0",
            "--ResidentPace", "0",
        ])
        { RedirectStandardOutput = true })!;
        var said = _process.StandardOutput;
        while (said.ReadLine() is { } line && !line.StartsWith("Sign-in codes"))
        {
        }

        Task.Run(() =>
        {
            while (said.ReadLine() is { } line) Said.Enqueue(line);
        });
        Endpoints = ServerEndpoints.FindAsync(options.DataFolder).GetAwaiter().GetResult()!;
        var people = accounts.ConvertAll(account => new Account(Endpoints, account.Id, account.Token));
        (Team, Ordinary, Listener) = (people[..Attackers], people[^2], people[^1]);
    }

    public ServerEndpoints Endpoints { get; }

    /// <summary>Four accounts of the same person.</summary>
    public List<Account> Team { get; }

    public Account Attacker => Team[0];

    /// <summary>Whose answers are timed.</summary>
    public Account Ordinary { get; }

    /// <summary>Who has a slow line.</summary>
    public Account Listener { get; }

    public long[] FriendlyResidents { get; }

    /// <summary>The log.</summary>
    public ConcurrentQueue<string> Said { get; } = [];

    public int Megabytes
    {
        get
        {
            _process.Refresh();
            return (int)(_process.WorkingSet64 >> 20);
        }
    }

    public void Dispose()
    {
        _process.Kill(entireProcessTree: true);
        _process.WaitForExit();
        _process.Dispose();
        _disk?.Dispose();
        _data.Dispose();
    }
}
