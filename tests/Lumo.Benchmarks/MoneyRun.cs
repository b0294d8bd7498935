/*
 * Plays random money operations against a server that is killed over and over, then audits its
 * database. Play starts the server in-process to sign in and read the goods; LiveAndDie then runs
 * it as a child process on the same folder, once for each life, while four tasks call Act. At the
 * end Play starts it in-process again, settles all known orders and runs Audit. What the answers
 * told is kept in _orders and _earned, and each contradiction goes to _faults. The data folder
 * carries the books from one life to the next.
 */
using System.Diagnostics;
using System.Net;
using System.Text.Json.Nodes;
using Lumo.Server;
using Lumo.Server.Data;
using Lumo.Server.Money;
using Lumo.Testing;

namespace Lumo.Benchmarks;

/// <summary>
/// One account buys, changes, draws, pays and earns at random over four connections. Answers get lost, requests come
/// twice or late, and the server is killed again and again. Afterwards the books must agree to the last coin.
/// </summary>
sealed class MoneyRun : ITimedRun
{
    const int Connections = 4, OperationsALife = 250, LongestRun = 600;
    const long Day = 86_400_000;

    static readonly HttpClient Http = new(new SocketsHttpHandler { UseProxy = false });

    /// <summary>
    /// Payment token to whether a settlement was confirmed. The four connections share it, so it is
    /// locked while they run.
    /// </summary>
    readonly Dictionary<string, bool> _orders = [];
    readonly HashSet<string> _earned = [];
    readonly List<string> _faults = [];
    List<(int Id, int Item, Currency Currency, int Price)> _goods = [];
    IPEndPoint _server = null!;
    string _token = "";
    /// <summary>
    /// _begun is the server's time in milliseconds before the first life; Audit counts its days
    /// from there.
    /// </summary>
    long _account, _begun;
    int _seed, _life, _operations, _lost;

    public string Name => "money";

    public string About => "random purchases, payments, draws and rewards; takes the number of operations (10000) and a seed";

    public bool Run(string[] arguments)
    {
        var operations = int.Parse(arguments.ElementAtOrDefault(0) ?? "10000");
        _seed = int.Parse(arguments.ElementAtOrDefault(1) ?? $"{Environment.TickCount}");
        // Turns a hang into a TimeoutException after 600 seconds. The seed repeats the choices of
        // each connection, but not how their requests interleave.
        return Play(operations).WaitAsync(TimeSpan.FromSeconds(LongestRun)).GetAwaiter().GetResult();
    }

    async Task<bool> Play(int operations)
    {
        using var data = new TempFolder();
        var options = new ServerOptions
        {
            DataFolder = data["server"], Residents = ResidentMode.Off, StartBalance = [2000, 2000, 0, 0],
        };
        // This server must be gone before the first child process opens the same folder, hence the
        // block of its own.
        await using (var server = await LumoServer.StartAsync(options))
        {
            (_account, _token) = server.Switches.SignIn("13800000001", "Mira");
            _begun = server.Backend.Now;
            // Only goods of a single item are bought, so that Audit can tell from an owned item
            // what must have been paid.
            _goods = [.. server.Backend.Mall.Goods.Where(goods => goods.Items.Length == 1)
                .Select(goods => (goods.Id, goods.Items[0].Id, goods.Price.Currency, goods.Price.Amount))];
        }

        // LiveAndDie moves _operations on by up to 250, so 10000 operations make 40 lives.
        for (; _operations < operations; _life++) await LiveAndDie(options.DataFolder, operations);

        await using var after = await LumoServer.StartAsync(options);
        _server = after.Endpoints.Http;
        // Must come before Audit, which expects every order in _orders to be delivered.
        await SettleTheRest();
        after.Backend.Db.Read(sql =>
        {
            Audit(sql);
            return 0;
        });

        Bench.Report($"operations, from seed {_seed}", _operations, "");
        Bench.Report("of them with a lost answer", _lost, "");
        Bench.Report("killed servers", _life, "");
        Bench.Report("orders paid", _orders.Count(order => order.Value), "");
        _faults.ForEach(Console.WriteLine);
        // A run in which no payment order came about does not pass, even without a fault.
        return Bench.Report("faults in the books", _faults.Count, "", limit: 0) && _orders.ContainsValue(true);
    }

    /// <summary>Each life of the server is a day, with new missions.</summary>
    async Task LiveAndDie(string folder, int operations)
    {
        var program = Path.Combine(System.AppContext.BaseDirectory, "Lumo.Server.dll");
        string[] arguments =
        [
            program, "--data", folder, "--http", "0", "--world", "0", "--rooms", "0", "--residents", "off",
            "--DeveloperRoutes", "--RequestRate", $"{int.MaxValue}",
        ];
        using var process = Process.Start(new ProcessStartInfo("dotnet", arguments) { RedirectStandardOutput = true })!;
        try
        {
            // Requests sent before this line would find nobody listening. The loop also ends when
            // the output does.
            while (await process.StandardOutput.ReadLineAsync() is { } line && !line.StartsWith("Listening"))
            {
            }

            // Each life is a new process, so its address is looked up again.
            _server = (await ServerEndpoints.FindAsync(folder))!.Http;
            // The clock takes seconds: life 2 sends 172800, which is two days.
            await Post("/dev/do", ("action", "clock"), ("value", $"{_life * Day / 1000}"));
            var end = Math.Min(_operations + OperationsALife, operations);
            await Task.WhenAll(Enumerable.Range(0, Connections).Select(async connection =>
            {
                // Gives each connection of each life its own sequence: life 2, connection 1 adds 9
                // to the seed. The tasks run at once and must not share one Random.
                var random = new Random(_seed + _life * Connections + connection);
                while (Interlocked.Increment(ref _operations) <= end)
                {
                    try
                    {
                        await Act(random);
                    }
                    catch (Exception e) when (e is HttpRequestException or OperationCanceledException)
                    {
                        // The connection broke or patience ran out, so nobody knows whether the
                        // server carried the request out. It still counts as an operation, and
                        // Audit has to find the books right either way.
                        Interlocked.Increment(ref _lost);
                    }
                }

                // The others are in the middle of something.
                process.Kill();
            }));
            // Each task counts once past the end before it stops, so the counter is set back to
            // the operations really meant.
            _operations = end;
        }
        finally
        {
            process.Kill();
            // The next server opens the same folder, so this one must have ended. The kill before
            // it covers the case that an exception came before any task could do it.
            await process.WaitForExitAsync();
        }
    }

    async Task Act(Random random)
    {
        // Purchases and payments have two chances in eight, the others one.
        switch (random.Next(8))
        {
            case 0:
                // Amounts are tens from 10 to 90, which keeps the cost whole under the weights
                // that Audit uses: ten of type 3 cost two of type 2.
                var target = random.Next(3);
                await Post(random, "/user/property/conversion", ("consumePropertyType", 2),
                    ("targetPropertyType", new[] { 1, 3, 4 }[target]),
                    ("targetPropertyAmount", 10 * (1 + random.Next(9))));
                break;
            case 1 or 2:
                var goods = _goods[random.Next(_goods.Count)];
                await Post(random, "/mall/purchase", ("mallItemId", goods.Id), ("price", goods.Price),
                    ("currencyType", (int)goods.Currency));
                break;
            case 3:
                // The order is fetched by the plain Post, so only the draw itself is abandoned or
                // repeated, and a repeat carries the same order.
                var order = await Post("/gacha/");
                await Post(random, "/gacha/do", ("gachaPoolId", 1 + random.Next(2)),
                    ("gachaTypeId", 1 + random.Next(2)), ("gachaOrderId", $"{order?["data"]}"));
                break;
            case 4 or 5:
                await Pay(random);
                break;
            case 6:
                var mission = 1 + random.Next(8);
                Earn($"mission {mission}", await Post(random, "/mission/daily/get/v2", ("missionId", mission)));
                break;
            default:
                // Goes through 1 to 28 with the days, and life 28 starts at 1 again.
                Earn("calendar", await Post(random, "/mission/login/get/v2", ("loginRewardId", 1 + _life % 28)));
                break;
        }
    }

    /// <summary>A reward that is confirmed twice on one day was given twice.</summary>
    void Earn(string what, JsonNode? answer)
    {
        // A refusal, or an answer without a payload list, confirms no reward.
        if (answer?["payloadList"] == null) return;
        lock (_earned)
        {
            if (!_earned.Add($"{_life} {what}")) _faults.Add($"{what} was given twice on day {_life}");
        }
    }

    async Task Pay(Random random)
    {
        var answer = await Post("/payment/create", ("paymentType", random.Next(2)),
            ("cashProductId", $"com.orvin.kuvo.diamondtier{1 + random.Next(4)}"));
        if (answer?["data"] is not JsonObject order) return;
        var token = $"{order["paymentOrder"]}";
        // Noted before anything is paid, so that an order cut off by a kill is still known to
        // SettleTheRest.
        lock (_orders) _orders[token] = false;

        // The payment service tells it twice, or late.
        if (random.Next(4) == 0) return;
        // Both tell of the same order at the same moment, and one acceptance is enough. If either
        // call is cut off, the exception leaves the order marked as unpaid, though the server may
        // have delivered it.
        var told = await Task.WhenAll(Settle(token), Settle(token));
        lock (_orders) _orders[token] = told.Any(isTold => isTold);
        await Post(random, "/payment/query", ("cashOrderId", $"{order["cashOrderId"]}"));
    }

    async Task<bool> Settle(string token) =>
        await Post("/local/checkout/settle", ("order", token), ("outcome", "paid")) != null;

    async Task SettleTheRest()
    {
        foreach (var token in _orders.Keys.ToList())
        {
            // Orders that were confirmed before are settled once more too, and the server has to
            // accept that without delivering again.
            if (!await Settle(token)) _faults.Add("A late payment was refused.");
            _orders[token] = true;
        }
    }

    /// <summary>Now and then nobody waits for the answer, or the same request is sent once more.</summary>
    async Task<JsonNode?> Post(Random random, string path, params (string, object)[] fields)
    {
        if (random.Next(6) == 0)
        {
            // Waits 0 to 3 milliseconds. If the answer is later, the cancellation ends the whole
            // operation, which counts as lost; if it is in time, it is dropped and the same fields
            // are sent again below.
            using var patience = new CancellationTokenSource(TimeSpan.FromMilliseconds(random.Next(4)));
            await Send(path, fields, patience.Token);
        }

        return await Post(path, fields);
    }

    Task<JsonNode?> Post(string path, params (string, object)[] fields) => Send(path, fields, default);

    /// <returns>None for a refusal.</returns>
    async Task<JsonNode?> Send(string path, (string Name, object Value)[] fields, CancellationToken stop)
    {
        using var request = new HttpRequestMessage(HttpMethod.Post, $"http://{_server}{path}")
        {
            Content = new FormUrlEncodedContent(
                fields.Select(field => KeyValuePair.Create(field.Name, $"{field.Value}"))),
        };
        if (!path.StartsWith("/dev")) request.Headers.Host = "api.lumo.test";
        request.Headers.Add("lumo-app-channel", "20000");
        request.Headers.Add("user-token", _token);
        request.Headers.Add("lumo-local", "1");
        using var reply = await Http.SendAsync(request, stop);
        var text = await reply.Content.ReadAsStringAsync(stop);
        if (reply.StatusCode != HttpStatusCode.OK) return null;
        // An OK without JSON becomes an empty object, because null must mean a refusal and nothing
        // else; Settle relies on that.
        return text is ['{' or '[', ..] ? JsonNode.Parse(text) : new JsonObject();
    }

    /// <summary>
    /// Each query gives zero when the books are right. Check takes any other number as a fault,
    /// also a negative one, so the differences work in both directions.
    /// </summary>
    void Audit(Sql sql)
    {
        Check("balances that are not the sum of their ledger", """
            SELECT count(*) FROM wallet WHERE amount <>
                (SELECT sum(change) FROM ledger WHERE ledger.account = wallet.account AND ledger.currency = wallet.currency)
            """);
        // A balance less its change must be the balance before, or 0 for the first line: after
        // 2000, a change of -30 with balance 1970 gives 1970 + 30 - 2000 = 0. The start balance
        // must therefore be a ledger line as well.
        Check("lines that do not follow from the one before", """
            SELECT count(*) FROM (SELECT balance - change
                - lag(balance, 1, 0) OVER (PARTITION BY account, currency ORDER BY id) AS gap FROM ledger) WHERE gap <> 0
            """);
        // Orders whose creation was never answered are not in _orders, so they must not be in
        // state 1 either.
        Check("orders delivered that nobody paid, or paid that nobody delivered",
            $"SELECT count(*) - {_orders.Count} FROM cash_order WHERE state = 1");
        Check("diamonds delivered more or less than once", """
            SELECT (SELECT coalesce(sum(json_extract(gift, '$.Diamond')), 0) FROM cash_order WHERE state = 1)
                - (SELECT coalesce(sum(change), 0) FROM ledger WHERE reason = 'purchase' AND currency = 2)
            """);
        // Weighs each currency so that a fair exchange cancels out: 30 coins gained for 3 diamonds
        // give 30 - 3 * 10 = 0.
        Check("coins that conversions gave for nothing, or kept", """
            SELECT sum(change * CASE currency WHEN 1 THEN 1 WHEN 2 THEN 10 WHEN 3 THEN 2 ELSE 10 END)
            FROM ledger WHERE reason = 'conversion'
            """);
        // Whole division turns the time into a day number since _begun. Only coin lines count, so
        // a present that also holds another currency is not taken for two.
        Check("days with more presents than one",
            $"SELECT count(*) FROM (SELECT 1 FROM ledger WHERE reason = 'calendar' AND currency = 1 "
            + $"GROUP BY (at - {_begun}) / {Day} HAVING count(*) > 1)");
        // Correct books prove little about an operation that never succeeded, so each kind must
        // have left at least one line. A very short run can fail here.
        foreach (var reason in new[] { "conversion", "mall", "draw", "purchase", "mission", "calendar" })
        {
            if (!sql.Any("SELECT 1 FROM ledger WHERE reason = ?1", reason)) _faults.Add($"Nothing was tried: {reason}");
        }

        foreach (var currency in new[] { Currency.Coin, Currency.Diamond })
        {
            var owned = sql.Rows("SELECT item FROM owned_asset WHERE account = ?1 AND source = 'mall'",
                row => row.GetInt32(0), _account).ToHashSet();
            var due = _goods.Where(goods => goods.Currency == currency && owned.Contains(goods.Item))
                .Sum(goods => goods.Price);
            // Purchases are negative changes, hence the sign. Something charged twice but owned
            // once makes paid larger than due.
            var paid = -sql.Number("SELECT coalesce(sum(change), 0) FROM ledger WHERE reason = 'mall' AND currency = ?1",
                (int)currency);
            if (due != paid) _faults.Add($"{paid} {currency} were paid for things that cost {due}");
        }

        void Check(string what, string query)
        {
            if (sql.Number(query) is var count && count != 0) _faults.Add($"{count} {what}");
        }
    }
}
