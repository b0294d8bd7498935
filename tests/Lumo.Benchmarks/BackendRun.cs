using System.Diagnostics;
using System.Text.Json;
using Lumo.Server;
using Lumo.Server.Data;
using Lumo.Server.Posts;
using Lumo.Testing;

namespace Lumo.Benchmarks;

/// <summary>
/// Reads over real connections from a well-filled database, or from one fifty times as large. The callers share the
/// machine with the server.
/// </summary>
sealed class BackendRun : ITimedRun
{
    const int Connections = 8;
    const int FollowsEach = 40, TopicCount = 500, PostsPerComment = 10;
    const int LeastPerSecond = 2000;

    /// <summary>For the requests that people wait for.</summary>
    const double MostMilliseconds = 5;
    const int Rounds = 30;

    /// <summary>By somebody who has been here for some weeks.</summary>
    const int SeenPosts = 2000;

    int _people = 500, _posts = 20_000;

    public string Name => "backend";

    public string About =>
        "reads a second: profile, feed page and asset list in equal parts; then each list. Takes \"large\" for a million posts";

    public bool Run(string[] arguments)
    {
        if (arguments.Contains("large")) (_people, _posts) = (20_000, 1_000_000);
        return Measure().GetAwaiter().GetResult();
    }

    async Task<bool> Measure()
    {
        using var data = new TempFolder();
        var start = Stopwatch.GetTimestamp();
        var options = new ServerOptions
        {
            DataFolder = data["server"], Residents = ResidentMode.Off, RequestRate = int.MaxValue,
        };
        await using var server = await LumoServer.StartAsync(options);
        Bench.Report("start on an empty folder", Stopwatch.GetElapsedTime(start).TotalMilliseconds, "ms");

        var people = server.Backend.Db.Write(sql => Fill(server.Backend, sql));
        var callers = Enumerable.Range(0, Connections).Select(i => Connect(server, i)).ToList();
        foreach (var kind in (int[])[1, 2])
        {
            using var list = JsonDocument.Parse(await Read(callers[0], kind, people, new Random(0)));
            if (list.RootElement.GetArrayLength() == 0)
                throw new InvalidOperationException("An empty list would measure nothing.");
        }

        await ReadFor(TimeSpan.FromSeconds(3), callers, people);
        var span = TimeSpan.FromSeconds(8);
        var before = Environment.CpuUsage.TotalTime;
        var times = await ReadFor(span, callers, people);
        var spent = Environment.CpuUsage.TotalTime - before;
        Bench.Report("processor time a read, caller included", spent.TotalMilliseconds / times.Count, "ms");
        var areQuick = await ReadEach(callers[0], people);
        callers.ForEach(caller => caller.Dispose());

        var rate = times.Count / span.TotalSeconds;
        Bench.Report("one read, median", Bench.Percentile(times, 50), "ms");
        Bench.Report("one read, 99 of 100", Bench.Percentile(times, 99), "ms");
        var kept = rate >= LeastPerSecond;
        Bench.Report($"reads a second, at least {LeastPerSecond}", Math.Round(rate), kept ? "" : "MISSED");
        return kept && areQuick;
    }

    /// <summary>Each of the lists that grow with the store, one request after the other.</summary>
    async Task<bool> ReadEach(HttpClient caller, long[] people)
    {
        var (author, post) = (people[7], _posts / 2);
        await Post("/user/follow/do", new("userId", $"{author}"));
        await Post("/stream/history", new("streamIdList", string.Join(',', Enumerable.Range(_posts - SeenPosts, SeenPosts))));
        string[] lists =
        [
            "/stream/recommend/list", "/stream/following/list", "/stream/newest/list", $"/stream/user/list?userId={author}",
            $"/comment/list?streamId={post / PostsPerComment * PostsPerComment}", $"/user/?userId={author}",
            $"/user/followers?userId={author}", "/search/user?name=Person", "/search/topic?content=topic",
            "/stream/topic/trending", "/stream/topic/search?content=topic 7", "/stream/topic/newest/list?topicContent=topic 7",
            "/stream/topic/recommend/list?topicContent=topic 7", "/notice/count",
        ];
        var areQuick = true;
        foreach (var list in lists)
        {
            var times = new List<double>();
            for (var round = 0; round < Rounds; round++)
            {
                var start = Stopwatch.GetTimestamp();
                using var reply = await caller.GetAsync(list);
                var body = await reply.EnsureSuccessStatusCode().Content.ReadAsStringAsync();
                times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
                if (body == "[]") throw new InvalidOperationException($"{list} is empty and measures nothing.");
            }

            areQuick &= Bench.Report(list.Split('?')[0], Bench.Percentile(times, 50), "ms", MostMilliseconds);
        }

        return areQuick;

        async Task Post(string path, KeyValuePair<string, string> field) =>
            (await caller.PostAsync(path, new FormUrlEncodedContent([field]))).EnsureSuccessStatusCode().Dispose();
    }

    long[] Fill(Backend backend, Sql sql)
    {
        var random = new Random(1);
        var people = Enumerable.Range(0, _people).Select(_ => backend.Accounts.Create(sql)).ToArray();
        foreach (var person in people)
        {
            backend.Accounts.SetName(sql, person, $"Person {person}");
            foreach (var target in random.GetItems(people, FollowsEach).Where(target => target != person))
            {
                sql.Run("INSERT OR IGNORE INTO follow (account, target, at) VALUES (?1, ?2, ?3)",
                    person, target, backend.Now);
            }
        }

        for (var i = 0; i < _posts; i++)
        {
            var id = sql.Insert("""
                INSERT INTO post (account, type, word, stream, thumbnail, visible, star_count, created, updated)
                VALUES (?1, 1, ?2, ?3, ?3, ?4, ?5, ?6, ?6)
                """,
                people[random.Next(_people)], "The ferry was late, so we danced on the pier.",
                backend.Address("img", $"/stream/{i}.jpg"), i % 10 == 0 ? 1 : 0, random.Next(300),
                backend.Now - (_posts - i) * 10_000L);
            if (i % 3 == 0) Topics.Attach(sql, id, $"topic {random.Next(TopicCount)}");
            if (id % PostsPerComment != 0) continue;

            sql.Run("INSERT INTO comment (post, type, account, content, created) VALUES (?1, 1, ?2, 'Lovely', ?3)",
                id, people[random.Next(_people)], backend.Now);
        }

        return people;
    }

    static HttpClient Connect(LumoServer server, int number)
    {
        var client = new HttpClient(new SocketsHttpHandler { UseProxy = false, MaxConnectionsPerServer = 1 });
        client.BaseAddress = new Uri($"http://{server.Endpoints.Http}");
        client.DefaultRequestHeaders.Host = server.Backend.Host("api");
        client.DefaultRequestHeaders.Add("user-token", server.Switches.SignIn($"138{number:00000000}").Token);
        return client;
    }

    async Task<List<double>> ReadFor(TimeSpan span, List<HttpClient> callers, long[] people)
    {
        var begun = Stopwatch.GetTimestamp();
        var each = await Task.WhenAll(callers.Select((caller, seed) => Task.Run(async () =>
        {
            var (times, random) = (new List<double>(), new Random(seed));
            while (Stopwatch.GetElapsedTime(begun) < span)
            {
                var start = Stopwatch.GetTimestamp();
                await Read(caller, times.Count % 3, people, random);
                times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            }

            return times;
        })));
        return [.. each.SelectMany(times => times)];
    }

    async Task<byte[]> Read(HttpClient caller, int kind, long[] people, Random random)
    {
        using var reply = await (kind switch
        {
            0 => caller.GetAsync($"/user/?userId={people[random.Next(_people)]}"),
            1 => caller.GetAsync($"/stream/newest/list?pageNo=2&pageSize=10&lastId={random.Next(100, _posts)}"),
            _ => caller.PostAsync("/list/panel/avatar/AMD", new FormUrlEncodedContent(
            [
                new("showAll", "0"), new("listName", "assetlist_clothes_top"), new("pageNo", "1"),
                new("bodyType", "1"), new("pageSize", "20"),
            ])),
        });
        return await reply.EnsureSuccessStatusCode().Content.ReadAsByteArrayAsync();
    }
}
