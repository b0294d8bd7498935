using Lumo.Server;
using Lumo.Testing;

namespace Lumo.Benchmarks;

/// <summary>
/// Friends with a program each on one backend without residents. They play scripts in which a line begins with the numbers
/// of those who play it: <c>13 use cable</c>. At a line with "-" all wait for each other, and "! ACTION VALUE" does an
/// action of the backend then, where P1 stands for the first one's account. Who cannot do a line does no more of the script.
/// </summary>
sealed class Group : IDisposable
{
    readonly Lock _turn = new();
    readonly TempFolder _temp = new();
    readonly List<string> _names;
    readonly List<Guest> _people;
    readonly HashSet<int> _stuck = [];
    readonly Func<int, Guest> _start;

    /// <param name="script">All that will be played. It tells how many people there are, and whose program has to draw.</param>
    public Group(string script, string? pictures)
    {
        var lines = Lines(script);
        _names = [.. Enumerable.Range(1, lines.SelectMany(Players).Max()).Select(number => $"P{number}")];
        var options = new ServerOptions { DataFolder = _temp["server"], Residents = ResidentMode.Off };
        Server = LumoServer.StartAsync(options).GetAwaiter().GetResult();
        Ids = [.. _names.Select((name, index) =>
            SignedIn.Prepare(Server, _temp[name], RealPrograms.PhoneOf(index + 1), name))];
        foreach (var (low, high) in Ids.SelectMany(low => Ids.Where(high => high > low), (low, high) => (low, high)))
            Server.Backend.Db.Write(sql => sql.Run("INSERT INTO friendship (low, high, at) VALUES (?1, ?2, 0)", low, high));
        _start = number =>
        {
            var looks = lines.Exists(line => Players(line).Contains(number) && line.Contains(" picture "));
            string[] folder = looks && pictures != null ? [Path.Combine(pictures, _names[number - 1])] : [];
            return new(error => Say(number, error),
                ["storm", StormRun.GuestArgument, _temp[_names[number - 1]], $"{Server.Endpoints.Http}", .. folder]);
        };
        _people = [.. Enumerable.Range(1, _names.Count).Select(_start)];
    }

    public LumoServer Server { get; }

    /// <summary>Their accounts.</summary>
    public List<long> Ids { get; }

    public int Faults { get; private set; }

    /// <summary>Answers who could not do their part.</summary>
    public IReadOnlyCollection<int> Play(string script)
    {
        _stuck.Clear();
        var turns = _people.ConvertAll(_ => Task.CompletedTask);
        foreach (var line in Lines(script))
        {
            if (line[0] is '-' or '!')
            {
                Task.WaitAll(turns);
                if (line[0] == '!' && line[1..].Trim().Split(' ', 2) is [var action, .. var value])
                    Server.Switches.Do(action, AccountOf(value.FirstOrDefault("")));
                continue;
            }

            foreach (var number in Players(line)) turns[number - 1] = turns[number - 1].ContinueWith(_ => Play(number, line));
        }

        Task.WaitAll(turns);
        return [.. _stuck];
    }

    /// <summary>Ends all programs, and starts them on the same data.</summary>
    public void Restart()
    {
        _people.ForEach(person => person.Dispose());
        for (var i = 0; i < _people.Count; i++) _people[i] = _start(i + 1);
    }

    public void Dispose()
    {
        _people.ForEach(person => person.Dispose());
        Server.StopAsync().GetAwaiter().GetResult();
        _temp.Dispose();
    }

    string AccountOf(string value) => _names.IndexOf(value) is >= 0 and var index ? $"{Ids[index]}" : value;

    static List<string> Lines(string script) =>
        [.. script.Split('\n', StringSplitOptions.TrimEntries).Where(line => line is not ("" or ['#', ..]))];

    static IEnumerable<int> Players(string line) => line.TakeWhile(char.IsAsciiDigit).Select(digit => digit - '0');

    void Play(int number, string line)
    {
        if (_stuck.Contains(number) || _people[number - 1].Play(line[(line.IndexOf(' ') + 1)..]) is not { } why) return;
        _people[number - 1].Play($"picture fault-{Faults + 1}");
        Say(number, $"{line}: {why}");
        lock (_turn) _stuck.Add(number);
    }

    void Say(int number, string fault)
    {
        lock (_turn)
        {
            Faults++;
            Console.WriteLine($"{number}: {fault}");
        }
    }
}
