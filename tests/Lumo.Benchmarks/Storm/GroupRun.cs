using Lumo.Server;
using Lumo.Testing;

namespace Lumo.Benchmarks;

/// <summary>
/// Several people in the shared world play one script, each in a program of their own. A line begins with the numbers of
/// those who play it: <c>13 use cable</c>. At a line with "-" all wait for each other, and "! ACTION VALUE" does an
/// action of the backend then, where P1 stands for the first one's account.
/// </summary>
sealed class GroupRun : ITimedRun
{
    readonly Lock _turn = new();
    int _faults;

    public string Name => "group";

    public string About => "several programs that play one script in the shared world; takes the script, and a folder for pictures";

    public bool Run(string[] arguments)
    {
        var lines = File.ReadAllLines(arguments[0]).Select(line => line.Trim()).Where(line => line is not ("" or ['#', ..])).ToList();
        var count = lines.SelectMany(Players).Max();
        using var temp = new TempFolder();
        var options = new ServerOptions { DataFolder = temp["server"], Residents = ResidentMode.Off };
        var server = LumoServer.StartAsync(options).GetAwaiter().GetResult();
        var names = Enumerable.Range(1, count).Select(number => $"P{number}").ToList();
        var ids = names.Select((name, index) => SignedIn.Prepare(server, temp[name], RealPrograms.PhoneOf(index + 1), name)).ToList();
        foreach (var (low, high) in ids.SelectMany(low => ids.Where(high => high > low), (low, high) => (low, high)))
            server.Backend.Db.Write(sql => sql.Run("INSERT INTO friendship (low, high, at) VALUES (?1, ?2, 0)", low, high));
        var people = names.Select((name, index) =>
        {
            var looks = lines.Exists(line => Players(line).Contains(index + 1) && line.Contains(" picture "));
            string[] pictures = arguments is [_, var folder] && looks ? [Path.Combine(folder, name)] : [];
            return new Guest(error => Say(index + 1, error),
                ["storm", StormRun.GuestArgument, temp[name], $"{server.Endpoints.Http}", .. pictures]);
        }).ToList();

        var turns = people.ConvertAll(_ => Task.CompletedTask);
        foreach (var line in lines)
        {
            if (line[0] is '-' or '!')
            {
                Task.WaitAll(turns);
                if (line[0] == '!' && line[1..].Trim().Split(' ', 2) is [var action, .. var value])
                    server.Switches.Do(action, value is [var name] ? names.IndexOf(name) is >= 0 and var index ? $"{ids[index]}" : name : "");
                continue;
            }

            foreach (var number in Players(line)) turns[number - 1] = turns[number - 1].ContinueWith(_ => Play(number, line));
        }

        Task.WaitAll(turns);
        people.ForEach(person => person.Dispose());
        server.StopAsync().GetAwaiter().GetResult();
        return Bench.Report("faults", _faults, "", limit: 0);

        void Play(int number, string line)
        {
            if (people[number - 1].Play(line[(line.IndexOf(' ') + 1)..]) is { } why) Say(number, $"{line}: {why}");
        }
    }

    static IEnumerable<int> Players(string line) => line.TakeWhile(char.IsAsciiDigit).Select(digit => digit - '0');

    void Say(int number, string fault)
    {
        lock (_turn)
        {
            _faults++;
            Console.WriteLine($"{number}: {fault}");
        }
    }
}
