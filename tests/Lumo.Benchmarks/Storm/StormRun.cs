/*
 * Plays short scripts on two client programs and breaks the first one's link or kills the backend
 * in the middle of them. Run has two roles: the outer process conducts, and the programs that Open
 * starts come back into Run with the guest argument. Suffer plays Gather, one moment and Settle,
 * and counts what fails as faults. The backend is a process of its own that keeps its data folder
 * and ports over each restart, so the guests can find it again. Its log is read on another thread,
 * which is why the complaints lie in a concurrent queue.
 */
using System.Collections.Concurrent;
using System.Diagnostics;
using System.Net;
using Lumo.Server;
using Lumo.Testing;

namespace Lumo.Benchmarks;

/// <summary>
/// Two people in the shared world on a bad day: connections break and the backend is killed in the middle of everything
/// that one can do there. Each time both programs must show the world as the server has it, and nobody may be stuck.
/// </summary>
sealed class StormRun : ITimedRun
{
    /// <summary>
    /// Comes first in the arguments of a guest's process. Run checks it before it reads the first
    /// argument as a seed.
    /// </summary>
    public const string GuestArgument = "--guest";

    /// <summary>
    /// In each script the first character picks the person, and what follows the space goes to that
    /// guest.
    /// </summary>
    const string Gather = """
        1 plaza
        2 plaza
        """;

    /// <summary>What each sees of the other is looked at once both have walked.</summary>
    const string Settle = """
        1 true
        2 true
        1 free
        2 free
        1 true
        2 true
        """;

    /// <summary>
    /// The order counts: a line that begins with 1 goes to the first name. The names also serve as
    /// folders and appear inside the scripts.
    /// </summary>
    static readonly string[] People = ["Mira", "Noa"];

    /// <summary>Seconds after which something bad happens at the latest.</summary>
    const double LongestPause = 1.5;

    /// <summary>
    /// Lines for the first or the second person. The bad thing happens at the line "!", or at the message after "cut".
    /// </summary>
    static readonly (string Name, string Script)[] Moments =
    [
        ("sitting", """
            1 use bench_sea 1
            1 at bench_sea
            !
            """),
        ("sitting down, unanswered", """
            1 cut ELEMENT_INTERACT_RESP
            1 use bench_sea 1
            """),
        ("sitting down, unheard", """
            1 cut ELEMENT_INTERACT_REQ
            1 use bench_sea 2
            """),
        ("walking", """
            1 key w for 0.5
            !
            """),
        ("riding", """
            1 car
            1 use cable
            1 at cable
            1 wait 8
            !
            """),
        ("arriving", """
            1 cut UPDATE_ELEMENT_VIEW_STATUS_REQ
            1 car
            1 use cable
            1 at cable
            1 wait 30
            """),
        ("leading by the hand", """
            1 offer Noa "Hold hands"
            2 use Mira
            2 wait 3
            !
            """),
        ("led by the hand", """
            2 offer Mira "Hold hands"
            1 use Noa
            1 wait 3
            !
            """),
        ("waving", """
            1 tap behaviorButton
            1 tap text "Wave"
            1 key back
            !
            """),
        ("offering a hand", """
            1 offer Noa "High five"
            1 wait 1
            !
            """),
        ("offered a hand", """
            2 offer Mira "High five"
            1 offered
            !
            """),
        ("clapping hands", """
            1 offer Noa "High five"
            2 use Mira
            !
            """),
        ("agreeing to clap, unheard", """
            2 offer Mira "High five"
            1 offered
            1 cut ACTION_STATUS_PUSH_RESP
            1 use Noa
            1 wait 3
            """),
        ("gathering", """
            1 use garden_gate
            1 wait 2
            !
            """),
        ("before a portal", """
            1 walk to_harbour
            1 wait WorldElementPortalPopup
            !
            """),
        ("in a portal, unheard", """
            1 walk to_harbour
            1 wait WorldElementPortalPopup
            1 cut ENTER_MAP_REQ
            1 tap EnterButton
            1 wait 5
            """),
        ("in a portal, unanswered", """
            1 walk to_harbour
            1 wait WorldElementPortalPopup
            1 cut ENTER_MAP_RESP
            1 tap EnterButton
            1 wait 5
            """),
        ("entering, unanswered", """
            1 tap settingButton
            1 tap leaveWorldButton
            1 wait MainPanel
            1 cut ENTER_MAP_RESP
            1 tap worldButton
            1 wait 5
            """),
        ("leaving, unheard", """
            1 tap settingButton
            1 cut EXIT_WORLD_REQ
            1 tap leaveWorldButton
            1 wait MainPanel
            """),
        ("invited", """
            2 tap settingButton
            2 tap leaveWorldButton
            2 wait MainPanel
            1 tap settingButton
            1 tap inviteFriends
            1 tap FriendsCell/inviteButton
            1 wait FriendsCell/progress
            1 key back
            1 wait WorldMainPanel
            2 wait acceptButton
            2 cut ACCEPT_INVITATION_RESP
            2 tap acceptButton
            2 wait 5
            """),
    ];

    readonly TempFolder _temp = new();
    readonly List<Guest> _guests = [];

    /// <summary>Errors in the logs of all programs.</summary>
    readonly ConcurrentQueue<string> _complaints = [];
    Process? _backend;
    Random _random = new();
    /// <summary>
    /// HTTP, world and rooms, in this order. Open takes them from the first server, and
    /// StartBackend passes the same ones each time.
    /// </summary>
    IPEndPoint[] _ports = [];
    int _faults;

    public string Name => "storm";

    public string About => "two programs in the world whose links break at 20 bad moments, and whose backend is killed at "
        + "others; takes a seed, and words of the moments";

    public bool Run(string[] arguments)
    {
        if (arguments is [GuestArgument, ..])
        {
            // Open passes the person's folder and the HTTP port. A further argument may be absent
            // and is then null.
            Guest.Run(arguments[1], arguments[2], arguments.ElementAtOrDefault(3));
            return true;
        }

        using var temp = _temp;
        // The seed must come first when moments are chosen: "7 hand" plays with seed 7 the moments
        // whose name contains "hand", such as "clapping hands". Without arguments the seed is 1
        // and all are played.
        var seed = arguments is [var given, ..] ? int.Parse(given) : 1;
        _random = new(seed);
        try
        {
            Open();
            var moments = Moments.Where(moment => arguments.Length < 2 || arguments.Skip(1).Any(moment.Name.Contains)).ToArray();
            // The same generator orders the moments and later gives the pauses in Strike, so a
            // seed repeats both as long as the same moments are chosen.
            _random.Shuffle(moments);
            foreach (var (name, script) in moments) Suffer(name, script, kills: false);
            // Only the line "!" heeds the kill. A moment without it breaks by its own "cut" line
            // and would just be played a second time.
            foreach (var (name, script) in moments.Where(moment => moment.Script.Contains('!'))) Suffer(name, script, kills: true);
        }
        finally
        {
            // The guests go before the backend, and the folder goes last, when the method is left.
            // The backend is still null if Open failed before it was started.
            foreach (var guest in _guests) guest.Dispose();
            _backend?.Kill();
        }

        return Bench.Report("faults", _faults, "", limit: 0);
    }

    void Open()
    {
        // A server inside this process prepares the accounts, which gives direct access to its
        // database, and shows which ports to use.
        var options = new ServerOptions { DataFolder = _temp["server"], Residents = ResidentMode.Off };
        var server = LumoServer.StartAsync(options).GetAwaiter().GetResult();
        _ports = [server.Endpoints.Http, server.Endpoints.World, server.Endpoints.Rooms];
        // ToList carries out the sign-ins here, once each, before their ids are needed.
        var ids = People.Select((name, index) => SignedIn.Prepare(server, _temp[name], $"{13800000001 + index}", name)).ToList();
        // The moment "invited" looks for the other person among the friends, so the two must be
        // friends before the guests start.
        server.Backend.Db.Write(sql =>
            sql.Run("INSERT INTO friendship (low, high, at) VALUES (?1, ?2, 0)", ids[0], ids[1]));
        // This server has to let go of the ports and the data folder before the backend process
        // takes over both.
        server.StopAsync().GetAwaiter().GetResult();

        StartBackend();
        _guests.AddRange(People.Select(name => new Guest(_complaints.Enqueue, [Name, GuestArgument, _temp[name], $"{_ports[0]}"])));
    }

    /// <summary>Brings both onto the square, lets the bad thing happen, and looks what has become of them.</summary>
    void Suffer(string name, string script, bool kills)
    {
        var what = $"{(kills ? "killed" : "cut")} while {name}";
        // The first part that fails gives the reason and the others are skipped. If the two cannot
        // gather, the moment itself is not played.
        var why = Play(Gather) ?? Play(script, kills) ?? Play(Settle);
        Console.WriteLine(why == null ? what : $"{what}: {why}");
        if (why != null) _faults++;
        // Every complaint counts as a fault too, even when the scripts went well, so one moment
        // can add several.
        while (_complaints.TryDequeue(out var complaint))
        {
            Console.WriteLine($"  {complaint}");
            _faults++;
        }
    }

    /// <summary>Answers what could not be done.</summary>
    string? Play(string script, bool kills = false)
    {
        // No blank line may stand in a script, since the first character of each line is read. Raw
        // strings end without a line break, so none arises at the end.
        foreach (var line in script.Split('\n', StringSplitOptions.TrimEntries))
        {
            // For "2 use Mira" the index is '2' - '1' = 1, and the guest gets "use Mira".
            if (line == "!") Strike(kills);
            else if (_guests[line[0] - '1'].Play(line[2..]) is { } why) return $"\"{line}\": {why}";
        }

        return null;
    }

    void Strike(bool kills)
    {
        // The pause lies between 0 and 1.5 seconds, so the blow falls at a different stage of the
        // action: a draw of 0.4 waits 0.6 seconds.
        Thread.Sleep(TimeSpan.FromSeconds(_random.NextDouble() * LongestPause));
        if (!kills)
        {
            // The first person's link breaks, even where the second one acted last. A killed
            // backend hits both.
            _guests[0].Play("cut");
            return;
        }

        _backend!.Kill();
        // The next process needs the same ports and folder, so the old one must be gone first.
        _backend.WaitForExit();
        StartBackend();
    }

    void StartBackend()
    {
        _backend = Process.Start(new ProcessStartInfo("dotnet",
        [
            typeof(LumoServer).Assembly.Location, "--data", _temp["server"], "--residents", "off",
            "--http", $"{_ports[0].Port}", "--world", $"{_ports[1].Port}", "--rooms", $"{_ports[2].Port}",
        ])
        { RedirectStandardOutput = true })!;
        var said = _backend.StandardOutput;
        // Holds the caller until the backend says that it listens, so that nobody is sent to it
        // too early.
        while (said.ReadLine() is { } line && !line.StartsWith("Listening"))
        {
        }

        // Somebody must go on reading, or the backend would block once the pipe is full. The loop
        // keeps its own reader, so it is not disturbed when _backend is replaced, and it ends with
        // the output of its process.
        Task.Run(() =>
        {
            while (said.ReadLine() is { } line)
            {
                if (line.Contains("failed")) _complaints.Enqueue(line);
            }
        });
    }
}
