/*
 * Starts three client programs against one server, lets each play a script file, and judges them
 * by the lines they print and by the posts in the database. Run plays the strangers' round, the
 * friends' round or both, with the same three people. After each round Compare checks the order of
 * events and the beginnings of the films. Whatever goes wrong passes through _faults, so a run
 * goes on after a fault and reports the sum at its end.
 */
using System.Globalization;
using Lumo.Testing;

namespace Lumo.Benchmarks;

/// <summary>
/// Three real programs shoot a film together, first as strangers and then as friends: all of them hear the same in the
/// same order, their films begin together, and each publishes its own.
/// </summary>
sealed class TogetherRun : ITimedRun
{
    /// <summary>
    /// Both are looked for in what the programs print, so they must match those lines exactly.
    /// </summary>
    const string Begins = "The film begins at ", InRoom = "In the room";
    /// <summary>
    /// So many events in a row must agree before two programs count as having heard the same. A
    /// shorter overlap is a fault.
    /// </summary>
    const int FewestEvents = 20, LastWords = 40;
    static readonly TimeSpan Patience = TimeSpan.FromMinutes(3);

    int _faults;

    public string Name => "together";

    public string About => "three real programs shoot as strangers and as friends; takes match or friends, and a folder for pictures";

    public bool Run(string[] arguments)
    {
        // An empty first argument plays both rounds, and an empty second one takes no pictures.
        var (which, pictures) = (arguments.ElementAtOrDefault(0) ?? "", arguments.ElementAtOrDefault(1) ?? "");
        using var programs = new RealPrograms();
        (string Data, long User)[] people = [.. Enumerable.Range(1, 3).Select(number => programs.SignIn(number))];
        var befriended = people.Skip(1).All(friend => programs.Server.Backend.Db.Write(
            sql => programs.Server.Backend.Friendships.Begin(sql, people[0].User, friend.User)));
        Expect(befriended, "they are no friends");

        if (which != "friends") Shoot("match-first.txt", "match-next.txt");
        if (which != "match") Shoot("friends-host.txt", "friends-guest.txt");
        foreach (var (_, user) in people)
        {
            var posts = programs.Server.Backend.Db.Read(sql => sql.Number("SELECT COUNT(*) FROM post WHERE account = ?1", user));
            // Each round publishes one work per person, so two are due when both were played.
            Expect(posts == (which == "" ? 2 : 1), $"{user} has published {posts} works");
        }

        return Bench.Report("faults", _faults, "", limit: 0);

        void Shoot(string first, string others)
        {
            List<RealProgram> running = [];
            // The first person plays the first script and the other two share the second.
            foreach (var (number, (data, _)) in people.Index())
            {
                var script = File.ReadAllText(Path.Combine(
                    Repository.Root, "tests", "scripts", "together", number == 0 ? first : others));
                string[] folder = pictures == "" ? [] : ["--pictures", Path.Combine(pictures, $"{number + 1}")];
                running.Add(programs.Start(data, script, ["--verbose", "--window.height=900", .. folder]));

                // The first one leads a room of strangers.
                if (number == 0 && first.StartsWith("match")) SpinWait.SpinUntil(() => Said(running[0], InRoom).Any(), Patience);
            }

            foreach (var program in running)
            {
                // The last 40 lines of the program are printed with the fault, to show where it
                // stopped.
                Expect(program.End(), $"a program has not played its script: {string.Join("\n  ", program.Said.TakeLast(LastWords))}");
                program.Dispose();
            }

            Compare(first, running);
        }
    }

    static IEnumerable<string> Said(RealProgram program, string text) => program.Said.Where(line => line.Contains(text));

    /// <summary>
    /// The &amp;&amp; binds more tightly than the ||: a line counts if the room says something, or
    /// if it has both "Player " and " says ".
    /// </summary>
    static string[] Events(RealProgram program) =>
        [.. program.Said.Where(line => line.Contains("The room says") || line.Contains("Player ") && line.Contains(" says "))];

    /// <summary>Whoever comes later or leaves earlier hears only a part.</summary>
    static bool SameOrder(string[] one, string[] other) => IsPart(one, other) || IsPart(other, one);

    /// <summary>
    /// Looks for a start from which the earlier list runs like the beginning of the later one, up
    /// to the end of the shorter. With 50 and 45 events and a start of 10, the last 40 of the one
    /// must equal the first 40 of the other. If the later program left after 25 events, only those
    /// 25 are compared.
    /// </summary>
    static bool IsPart(string[] earlier, string[] later) => Enumerable.Range(0, earlier.Length).Any(start =>
    {
        var length = Math.Min(earlier.Length - start, later.Length);
        return length >= FewestEvents && earlier.AsSpan(start, length).SequenceEqual(later.AsSpan(0, length));
    });

    void Compare(string what, List<RealProgram> programs)
    {
        var heard = programs.ConvertAll(Events);
        // Compares neighbours only: the first with the second, then the second with the third.
        for (var i = 1; i < heard.Count; i++)
            Expect(SameOrder(heard[i - 1], heard[i]), $"{what}: programs {i} and {i + 1} hear the same in another order"
                + $"\n{string.Join('\n', heard[i - 1])}\n--\n{string.Join('\n', heard[i])}");

        // Reads the time behind the marker, without the full stop: "12:30:05.250." becomes
        // 45005.25 seconds.
        var begins = programs.SelectMany(program => Said(program, Begins)).Select(line => TimeSpan.Parse(
            line[(line.IndexOf(Begins, StringComparison.Ordinal) + Begins.Length)..].TrimEnd('.'), CultureInfo.InvariantCulture).TotalSeconds);
        // Sorted, so that the last minus the first is the whole spread.
        var times = begins.Order().ToList();
        Expect(times.Count == programs.Count, $"{what}: {times.Count} films");
        Console.WriteLine(string.Join(", ", times.Select(time => $"{time - times[0]:0.000}")));
        // Without any film there is no last element to read. That case has already been counted as
        // a fault by the number of films.
        if (times.Count > 0 && !Bench.Report($"{what}: films begin within", times[^1] - times[0], "s", limit: 0.1)) _faults++;
    }

    void Expect(bool holds, string otherwise)
    {
        if (holds) return;
        _faults++;
        Console.WriteLine(otherwise);
    }
}
