/*
 * Runs itself a second time as a saver under DiskTrace, builds a DiskModel from the trace and
 * checks many disks drawn from it. The saver, KeepThings, prints a line after each thing it has
 * kept; these lines are the promises that Faults holds against a restored disk. For each cut Run
 * restores a disk, may let client or server live through a further trouble on it, and then looks
 * at what is left. Both sides rely on the same folders, the same words in the lines and on
 * Picture, which rebuilds the expected bytes from a number alone.
 */
using Lumo.App.Data;
using Lumo.Server;
using Lumo.Server.Hosting;
using Lumo.Server.Storage;
using Lumo.Testing;
using Microsoft.Data.Sqlite;

namespace Lumo.Benchmarks;

/// <summary>
/// Records all that client and backend write while they keep one thing after the other, then starts them on disks as a
/// loss of power can leave them: everything that they had confirmed must be there, and nothing by halves. On most of the
/// disks something else goes wrong too.
/// </summary>
sealed class PowerRun : ITimedRun
{
    const long User = 7;
    const int Rounds = 6, FileBytes = 20_000;
    const string SaverArgument = "--saver", Phone = "13800000001", Closed = "closed";

    public string Name => "power";

    public string About => "disks as a loss of power can leave them, then with a wrong clock, without any room or without the "
        + "database; takes how many (200) and a seed; needs strace and the right to mount";

    /// <summary>What else goes wrong when the power is back.</summary>
    enum Trouble { None, WrongClock, FullDisk, NoDatabase }

    public bool Run(string[] arguments)
    {
        // This branch is the traced child process: it keeps things and ends without checking
        // anything.
        if (arguments is [SaverArgument, var place])
        {
            KeepThings(place);
            return true;
        }

        var cuts = arguments.Length > 0 ? int.Parse(arguments[0]) : 200;
        var seed = arguments.Length > 1 ? int.Parse(arguments[1]) : Environment.TickCount;
        using var temp = new TempFolder();
        var events = DiskTrace.Record(
            temp["disk"], "dotnet", typeof(PowerRun).Assembly.Location, Name, SaverArgument, temp["disk"]);
        Bench.Report("writes, flushes and names recorded", events.Count, "");
        var model = new DiskModel(events);

        var faults = 0;
        for (var cut = 0; cut < cuts; cut++)
        {
            // Each cut has its own source of chance, so what one disk draws does not depend on how
            // much the others drew.
            var random = new Random(seed + cut);
            // The first disk has every event behind it; the others stop after 0 to Count - 1
            // events.
            var at = cut == 0 ? events.Count : random.Next(events.Count);
            using var disk = new TempFolder();
            var trouble = (Trouble)random.Next(4);
            // Mounted before Restore, so that the files land on it, and declared after disk, so
            // that it is unmounted before the folder is removed.
            using var small = trouble == Trouble.FullDisk ? new SmallDisk(disk.Path) : null;
            model.Restore(at, random, temp["disk"], disk.Path);
            // Only lines printed before the cut are promises; what came later need not be there.
            var said = events.Take(at).OfType<DiskEvent.Said>().Select(line => line.Text).ToList();
            if (trouble == Trouble.WrongClock) LiveWith(disk.Path, new WrongClock(random));
            if (small != null) LiveWithoutRoom(disk.Path, small, random);
            if (trouble == Trouble.NoDatabase)
            {
                // Its copy is from the last orderly end.
                SafeFile.TryDelete(Path.Combine(disk.Path, "server", "lumo.db"));
                // With the database goes what the server confirmed after its last "closed". For a
                // cut in round 5 that leaves its lines up to round 3, while the client's lines up
                // to the cut still hold. Without any "closed", only the client's remain.
                said = [.. said.Take(said.LastIndexOf(Closed) + 1), .. said.Where(line => IsOfClient(line))];
            }

            foreach (var fault in Faults(disk.Path, [.. said], trouble == Trouble.NoDatabase))
            {
                Console.WriteLine($"seed {seed + cut}, {trouble}, after event {at} "
                    + $"({events[Math.Min(at, events.Count - 1)]}): {fault}");
                faults++;
            }
        }

        Bench.Report($"disks tried, from seed {seed}", cuts, "");
        return Bench.Report("faults", faults, "", limit: 0);
    }

    /// <summary>
    /// Client and server each have a folder below the given one, both in the recording and on
    /// restored disks.
    /// </summary>
    static Bench StartClient(string folder) => new(Output.None, options => options.Data = Path.Combine(folder, "client"));

    static LumoServer StartServer(string folder, TimeProvider? clock = null) => Finish(() => LumoServer.StartAsync(new()
    {
        DataFolder = Path.Combine(folder, "server"),
        Residents = ResidentMode.Off,
        Clock = clock ?? TimeProvider.System,
    }));

    /// <summary>
    /// The words must be those that KeepThings prints for the client, or a lost database would
    /// excuse losses of the client as well.
    /// </summary>
    static bool IsOfClient(string line) => line.Split(' ')[0] is "draft" or "preference" or "purchase";

    static void LiveWith(string folder, TimeProvider clock)
    {
        var server = StartServer(folder, clock);
        server.Backend.Area<Housekeeping>().Run();
        Finish(server.StopAsync);
    }

    /// <summary>The start may be refused, and nothing new may find room; but it must not cost what is there.</summary>
    static void LiveWithoutRoom(string folder, SmallDisk disk, Random random)
    {
        // The remaining room is drawn anew each time, so it can run out at different points of the
        // start or of the saving.
        disk.Fill(leaving: random.Next(600_000));
        try
        {
            LiveWith(folder, TimeProvider.System);
            using var client = StartClient(folder);
            DraftDataManager.Instance.Init(User);
            // Only the three expected kinds of refusal are caught; another exception ends the
            // whole run.
            Prefs.Save();
        }
        catch (Exception e) when (e is ServerStartException or StartFailure or SqliteException)
        {
            // It said so.
        }

        // The room is given back before Faults looks, because there client and server have to
        // start.
        disk.Empty();
    }

    /// <summary>Off the main thread, whose awaits go on only with its next frame.</summary>
    static T Finish<T>(Func<Task<T>> work) => Task.Run(work).GetAwaiter().GetResult();

    static void Finish(Func<Task> work) => Task.Run(work).GetAwaiter().GetResult();

    /// <summary>
    /// The length carries the number and the number seeds the content: picture 3 has 20,003 bytes.
    /// A reader can so tell from the file alone which picture it should be and whether it is whole.
    /// </summary>
    static byte[] Picture(int number)
    {
        var bytes = new byte[FileBytes + number];
        new Random(number).NextBytes(bytes);
        (bytes[0], bytes[1], bytes[2]) = (0xFF, 0xD8, 0xFF);
        return bytes;
    }

    static string Copy => Path.Combine(Folders.Data, "webTextures", "picture.jpg");

    static string Purchases => Path.Combine(Folders.Data, "store-purchases.json");

    static void KeepThings(string folder)
    {
        using var client = StartClient(folder);
        var server = StartServer(folder);
        var (person, token) = server.Switches.SignIn(Phone, "Nobody");
        Console.WriteLine($"token {token}");
        Console.WriteLine($"times {TimesOfPosts(server)}");
        DraftDataManager.Instance.Init(User);
        for (var round = 1; round <= Rounds; round++)
        {
            KeepDraft(folder, round);
            Console.WriteLine($"draft {round}");

            Prefs.Set("round", round);
            Prefs.Save();
            // A line may be printed only after the call that keeps the thing has returned, since
            // from there on its loss counts as a fault.
            Console.WriteLine($"preference {round}");
            // Set without a save, so it reaches the disk with a later one at the earliest. The
            // save of round 3 writes round 3 with loose 2, and loose ahead of round shows a
            // mixture of two states.
            Prefs.Set("loose", round);

            RecordFile.Write(Purchases, $"{round}");
            Console.WriteLine($"purchase {round}");
            // No line confirms this copy: it may be missing after the loss, but not torn.
            CacheFile.Write(Copy, Picture(round));

            server.Backend.Db.Write(sql => server.Backend.Accounts.SetName(sql, person, $"Round {round}"));
            Console.WriteLine($"name {round}");
            // The first key is new in each round, the second is replaced in each, so both adding
            // and overwriting are tried.
            foreach (var key in (string[])[$"stream/{round}.jpg", "avatar/me.jpg"])
            {
                var file = server.Backend.Objects.NewFile(person);
                File.WriteAllBytes(file, Picture(round));
                server.Backend.Objects.Keep(Bucket.Images, key, person, file);
                Console.WriteLine($"{key} {round}");
            }

            // An orderly end after round 3 of 6 gives the later cuts a state to fall back on and
            // rounds that came after it.
            if (round != Rounds / 2) continue;
            Finish(server.StopAsync);
            Console.WriteLine(Closed);
            Finish(server.RestartAsync);
        }

        Finish(server.StopAsync);
        Console.WriteLine(Closed);
    }

    /// <summary>
    /// Printed before the first round and compared after the loss, so that a wrong clock that
    /// shifted the posts would show.
    /// </summary>
    static long TimesOfPosts(LumoServer server) => server.Backend.Db.Read(sql =>
        sql.Number("SELECT sum(created / 1000) FROM post"));

    /// <summary>Every other one as a new work comes: its files are moved to the drafts before it becomes one.</summary>
    static void KeepDraft(string folder, int number)
    {
        var place = number % 2 == 0 ? DraftDataManager.ContentFolder : Path.Combine(folder, "client", "films");
        Directory.CreateDirectory(place);
        var (film, cover) = (Path.Combine(place, $"{number}.mp4"), Path.Combine(place, $"{number}.jpg"));
        // Film and cover get the same bytes, and the number is also saved as the draft's text,
        // from which LookAtClient rebuilds them.
        foreach (var file in (string[])[film, cover]) File.WriteAllBytes(file, Picture(number));
        if (!DraftDataManager.Instance.SaveDraftData(cover, cover, film, 0, $"{number}", "", true, "").success)
            throw new IOException("A draft could not be saved.");
    }

    static List<string> Faults(string folder, HashSet<string> said, bool isOlder)
    {
        List<string> faults = [];
        // The highest round whose line was printed, or 0 if there is none.
        int Confirmed(string what) =>
            Enumerable.Range(1, Rounds).LastOrDefault(round => said.Contains($"{what} {round}"));
        void Expect(string what, int found)
        {
            // One more may have arrived just before it was confirmed.
            if (found < Confirmed(what) || (found > Confirmed(what) + 1 && !isOlder)) faults.Add($"{what} is {found}, not {Confirmed(what)}");
        }

        // The second word of the first such line, or null if the cut came before it; the check is
        // then skipped.
        string? Of(string what) => said.FirstOrDefault(line => line.StartsWith(what + " "))?.Split(' ')[1];

        try
        {
            using var client = StartClient(folder);
            LookAtClient();
            var server = StartServer(folder);
            LookAtServer(server);
            Finish(server.StopAsync);
        }
        catch (Exception e)
        {
            // A client or server that does not start on the restored disk is a fault as well, and
            // so is any exception while looking.
            faults.Add($"{e.GetType().Name}: {e.Message}");
        }

        return faults;

        void LookAtClient()
        {
            Expect("preference", Prefs.Int("round"));
            // See KeepThings: a whole file never has loose ahead of round.
            if (Prefs.Int("loose") > Prefs.Int("round")) faults.Add("preferences are mixed");
            Expect("purchase", int.Parse(RecordFile.Read(Purchases) ?? "0"));
            if (CacheFile.Read(Copy) is { } copy && !copy.SequenceEqual(Picture(copy.Length - FileBytes)))
                faults.Add("a copy is torn");

            DraftDataManager.Instance.Init(User);
            var drafts = DraftDataManager.Instance.DraftDict.Values;
            Expect("draft", drafts.Count());
            // Each file of a draft must exist and match the picture that the draft's text names.
            foreach (var draft in drafts.Where(draft => !draft.Paths.All(path =>
                File.Exists(path) && File.ReadAllBytes(path).SequenceEqual(Picture(int.Parse(draft.content!))))))
            {
                faults.Add($"draft {draft.content} is torn");
            }
        }

        void LookAtServer(LumoServer server)
        {
            if (server.Rescued != null && !isOlder) faults.Add("the database is damaged");
            if (Of("token") is { } token && server.Backend.Sessions.Find(token) == null) faults.Add("the sign-in is lost");
            if (Of("times") is { } times && times != $"{TimesOfPosts(server)}") faults.Add("the posts have other times");
            var name = server.Backend.Db.Read(sql =>
                sql.Text("SELECT name FROM account WHERE name LIKE 'Round %'") ?? "Round 0");
            // Before the first change of name no account matches, which counts as round 0.
            Expect("name", int.Parse(name.Split(' ')[1]));
            Expect("avatar/me.jpg", Stored(server, "avatar/me.jpg"));
            for (var round = 1; round <= Rounds; round++)
            {
                var number = Stored(server, $"stream/{round}.jpg");
                // A picture may be missing as long as it was not confirmed. A torn one gives -1
                // and is a fault in either case.
                if (number != round && (number != 0 || said.Contains($"stream/{round}.jpg {round}")))
                    faults.Add($"picture {round} is lost");
            }
        }
    }

    /// <summary>The number of the picture; 0 without one, negative for half of one.</summary>
    static int Stored(LumoServer server, string key)
    {
        using var file = server.Backend.Objects.Open(Bucket.Images, key);
        if (file == null) return 0;
        var bytes = new byte[file.Length];
        file.ReadExactly(bytes);
        var number = bytes.Length - FileBytes;
        // The number is taken from the length, so a shortened file asks for a picture that its
        // bytes do not match.
        return bytes.SequenceEqual(Picture(number)) ? number : -1;
    }
}
