/*
 * Runs a real server for one test and gives that test the means to drive it. InitializeAsync
 * builds the options, lets Configure change them and starts the server; DisposeAsync takes both
 * server and folder down. HTTP calls from Get, Post and Send come together in SendTo, which picks
 * the site by Host header and the account by token. Sql, Write and Pass go round HTTP and change
 * the server's database, its folder and its clock directly.
 */
using System.Collections.Concurrent;
using System.Net;
using Lumo.Testing;

namespace Lumo.Server.Tests;

internal sealed record User(long Id, string Token);

/// <summary>A real server on free ports, with a folder of its own and the built catalogue.</summary>
public abstract class ServerTest : IAsyncLifetime
{
    /// <summary>
    /// Shared by the tests, so connections are reused. Without UseProxy = false, a proxy set on the
    /// machine could take the calls meant for the local server.
    /// </summary>
    internal static readonly HttpClient Client = new(new SocketsHttpHandler { UseProxy = false });

    readonly TempFolder _folder = new();
    int _people;

    internal string Root => _folder.Path;
    /// <summary>
    /// Holds the latest code per phone number; a newer one overwrites it.
    /// </summary>
    internal ConcurrentDictionary<string, string> Codes { get; } = new();
    internal LumoServer Server { get; private set; } = null!;
    internal Switches Switches => Server.Switches;

    public async ValueTask InitializeAsync()
    {
        var options = Options();
        Configure(options);
        Server = await LumoServer.StartAsync(options);
        // Tests sign in by code after Server.RestartAsync too, so this subscription has to outlast
        // a restart.
        Server.CodeSent += code => Codes[code.Phone] = code.Code;
    }

    public async ValueTask DisposeAsync()
    {
        // The server goes first, as it works with files in the folder that is removed next.
        await Server.DisposeAsync();
        _folder.Dispose();
        GC.SuppressFinalize(this);
    }

    private protected virtual void Configure(ServerOptions options)
    {
    }

    /// <summary>
    /// Takes three new ports per call; another data name gives a second server its own database
    /// beside the same host folder.
    /// </summary>
    internal ServerOptions Options(string data = "data") => new()
    {
        DataFolder = Path.Combine(Root, data),
        HostFolder = Path.Combine(Root, "host"),
        Bind = $"{TestPorts.Address}",
        HttpPort = TestPorts.Next(),
        WorldPort = TestPorts.Next(),
        RoomPort = TestPorts.Next(),
        Residents = ResidentMode.Off,
        OperatorPhone = "19900000000",
        DeveloperRoutes = true,
        Clock = new NoonClock(),
    };

    internal static string Avatar(string top = "cf_top_tee", string pattern = "", string body = "CfOrvinBodyNew",
        string accessories = "") =>
        $$$"""
        {"bodyAsset":{"assetName":"{{{body}}}","config":[]},"headAsset":{"assetName":"CfOrvinHeadNew"},
         "bodyParameters":[0.5,1],"later":{"kept":1},
         "singleUseAssets":{"clothesTop":{"assetName":"{{{top}}}",
           "config":[{"key":"k","value":"{{{pattern}}}","pid":null}]}},
         "accessoriesAssets":[{{{accessories}}}]}
        """;

    /// <summary>
    /// The length is also the seed: Jpeg(500) gives the same bytes each time, so tests can compare
    /// a download with a fresh call. The first three bytes are the JPEG signature, so a length
    /// below 3 throws.
    /// </summary>
    internal static byte[] Jpeg(int length)
    {
        var bytes = new byte[length];
        new Random(length).NextBytes(bytes);
        (bytes[0], bytes[1], bytes[2]) = (0xFF, 0xD8, 0xFF);
        return bytes;
    }

    internal void Write(string path, string text) => Write(path, System.Text.Encoding.UTF8.GetBytes(text));

    internal void Write(string path, byte[] bytes)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(Root, path))!);
        File.WriteAllBytes(Path.Combine(Root, path), bytes);
    }

    /// <summary>
    /// Signs in without a code. The first person of a test gets 13800000001, the next 13800000002.
    /// </summary>
    internal User Person(string? name = null)
    {
        var (id, token) = Switches.SignIn($"138{++_people:00000000}", name);
        return new(id, token);
    }

    /// <summary>
    /// Offsets add up, and a negative time turns the clock back.
    /// </summary>
    internal void Pass(TimeSpan time) => Switches.ClockOffset += time;

    internal long Sql(string statement, params object[] values) =>
        Server.Backend.Db.Write(sql => sql.Insert(statement, values));

    internal void Follow(User who, User whom) =>
        Sql("INSERT INTO follow (account, target, at) VALUES (?1, ?2, 0)", who.Id, whom.Id);

    /// <summary>Removes the posts of the first day.</summary>
    internal void EmptyFeed() => Sql("DELETE FROM post");

    /// <summary>
    /// Writes the row directly, past the checks of the posting route, and returns the new post's
    /// id.
    /// </summary>
    internal long Publish(User author, int visible = 0, int status = 1) => Sql(
        "INSERT INTO post (account, type, stream, visible, status, created, updated) VALUES (?1, 1, '', ?2, ?3, 0, 0)",
        author.Id, visible, status);

    internal Task<Reply> Get(User? user, string path) => Send("GET", "api", path, user);

    internal Task<Reply> Post(User? user, string path, params (string Name, object Value)[] fields) =>
        Send("POST", "api", path, user, Form(fields));

    internal static HttpContent Form(params (string Name, object Value)[] fields) =>
        new FormUrlEncodedContent(fields.Select(field => KeyValuePair.Create(field.Name, $"{field.Value}")));

    internal Task<Reply> Send(string method, string site, string path, User? user = null, HttpContent? body = null,
        params (string, string)[] headers) =>
        SendTo(Server.Endpoints.Http, method, site, path, user, body, headers);

    internal static async Task<Reply> SendTo(IPEndPoint server, string method, string site, string path, User? user,
        HttpContent? body, params (string, string)[] headers)
    {
        var request = new HttpRequestMessage(new HttpMethod(method), $"http://{server}{path}") { Content = body };
        request.Headers.Host = site == "" ? null : site + ".lumo.test";
        (string, string)[] usual = [("lumo-app-channel", "20000"), ("user-token", user?.Token ?? "")];
        foreach (var (name, value) in usual.Concat(headers))
        {
            // Removing first lets a later header replace an earlier one of the same name: a
            // caller's lumo-app-channel of 0 displaces the usual 20000.
            request.Headers.Remove(name);
            request.Headers.TryAddWithoutValidation(name, value);
        }

        var response = await Client.SendAsync(request);
        return new(response, await response.Content.ReadAsByteArrayAsync());
    }

    internal async Task<(string, string)[]> StorageKey(User user)
    {
        var key = (await Get(user, "/oss/token")).Ok().Json;
        return [("lumo-key", (string)key["accessKeyId"]!), ("lumo-secret", (string)key["accessKeySecret"]!),
            ("lumo-session", (string)key["securityToken"]!)];
    }

    /// <summary>Answers the address under which the picture can be read.</summary>
    internal async Task<string> Upload(User user, string key)
    {
        (await Send("PUT", "lumo-image-001.store", "/" + key, null, new ByteArrayContent(Jpeg(500)),
            await StorageKey(user))).Ok();
        return "https://img.lumo.test/" + key;
    }

    /// <summary>Goes on from noon, so that no day ends within a test.</summary>
    sealed class NoonClock : TimeProvider
    {
        /// <summary>
        /// Set once per process: a run begun at 09:30 UTC is moved by +2:30, one begun at 15:00 by
        /// -3:00.
        /// </summary>
        static readonly TimeSpan Ahead = TimeSpan.FromHours(12) - DateTime.UtcNow.TimeOfDay;

        public override TimeZoneInfo LocalTimeZone => TimeZoneInfo.Utc;

        public override DateTimeOffset GetUtcNow() => base.GetUtcNow() + Ahead;
    }
}
