/*
 * Checks what surrounds the features: the facts a client needs before signing in, the rights of
 * the routes, refused hosts and forms, settings, starts that fail, restarts, switches that bend
 * answers, the log and the daily housekeeping. Most tests talk to the running Server through Send,
 * Get and Post. Those about failing starts build their own options and read the reason through
 * WhyNoStart. A data folder belongs to one running server at a time, so a test has to stop Server
 * before another start on the same folder can succeed.
 */
using System.Net.Http.Headers;
using System.Net.Sockets;
using Lumo.Server.Hosting;
using Lumo.Server.Http;
using Lumo.Testing;

namespace Lumo.Server.Tests;

public class HostTests : ServerTest
{
    /// <summary>
    /// Accepts ServerStartException itself and no type derived from it. A start that succeeds, or
    /// fails in another way, fails the test.
    /// </summary>
    static async Task<string> WhyNoStart(ServerOptions options) =>
        (await Assert.ThrowsAsync<ServerStartException>(() => LumoServer.StartAsync(options))).Message;

    [Fact]
    public async Task A_client_finds_everything_it_needs_before_signing_in()
    {
        var found = (await Send("GET", "sea-dev.entry", "/server-info?version=1")).Json;
        Assert.Equal("https://api.lumo.test", (string?)found["serverUrl"]);
        Assert.Equal($"tcp://world.lumo.test:{Server.Endpoints.World.Port}", (string?)found["connectionUrl"]);
        Assert.Equal("B0101", (await Get(null, "/version/app/latest")).Header("lumo-code"));
        var places = (await Get(null, "/meta/info")).Json["data"]!;
        Assert.Equal(("img.lumo.test", "https://store.lumo.test"),
            ((string?)places["imageCdn"], (string?)places["ossEndPoint"]));
        Assert.Equal("""{"from":2,"to":1,"rate":10}""",
            (await Get(null, "/meta/exchange-rate")).Json["data"]![0]!.ToJsonString());
        // Thirteen digits are milliseconds since 1970. The pattern also rules out a quoted string,
        // because ToJsonString would keep the quotes.
        Assert.Matches("^[0-9]{13}$", (await Get(null, "/meta/server/timestamp")).Json["data"]!.ToJsonString());
        Assert.StartsWith("Everything here", (string?)(await Send("POST", "api", "/login/agreement")).Json["data"]);
        // The HTTP address alone is enough to learn all the endpoints, equal to those the server
        // holds itself.
        Assert.Equal(Server.Endpoints, await ServerEndpoints.AskAsync($"{Server.Endpoints.Http}"));
    }

    [Fact]
    public async Task Only_clients_below_the_least_version_are_sent_to_update()
    {
        // The bound itself still passes: with 7 as the least version, 6 gets the update header and
        // 7 doesn't.
        Switches.Do("min-version", "7");
        var old = await Send("GET", "api", "/meta/info", headers: ("lumo-app-version", "6"));
        Assert.Equal(("1", 7), (old.Header("lumo-app-update"), (int)old.Json["version"]!));
        Assert.Null((await Send("GET", "api", "/meta/info", headers: ("lumo-app-version", "7")))
            .Header("lumo-app-update"));
    }

    [Fact]
    public async Task Every_path_checks_its_rights_and_answers_in_its_kind_even_without_fields()
    {
        var user = Person("Ada");
        // These two would end the session, and the routes after them would then see a stranger
        // instead of the user.
        string[] signingOut = ["/logout", "/user/deactivate/submit"];
        foreach (var route in LumoServer.Routes.Where(route => !signingOut.Contains(route.Path)))
        {
            var stranger = await Send(route.Method, "api", route.Path);
            // Sent without token, fields or local header. An open route may still answer 400 for
            // what is missing, but the others have to refuse for lack of rights before they look
            // at fields.
            var expected = route.Access switch
            {
                Access.Open => stranger.Status == 400 ? 400 : 200,
                Access.Local => 403,
                _ => 401,
            };
            Assert.True(stranger.Status == expected, $"{route}: {stranger.Status}");

            var reply = await Send(route.Method, "api", route.Path, user, null, ("lumo-local", "1"));
            // An envelope carries its refusal in its code and keeps status 200. The other kinds
            // have no place for a code in the body, so they may answer 400.
            var isHeaderRefusal = reply.Status == 400 && route.Kind != ReplyKind.Envelope;
            Assert.True(reply.Status == 200 || isHeaderRefusal, $"{route}: {reply.Status}");
            if (reply.Code != "0") Assert.NotEqual("", reply.Sentence);
            else if (route.Kind == ReplyKind.Number) Assert.Matches("^([0-9]+|true|false)$", reply.Text);
            else if (route.Kind == ReplyKind.Json) Assert.NotNull(reply.Json);
            if (route.Kind == ReplyKind.Envelope)
            {
                // Compares the order of the members as well as their names.
                Assert.Equal(["code", "desc", "data"], reply.Json.AsObject().Select(member => member.Key));
            }
        }
    }

    [Fact]
    public async Task Pages_of_strangers_cannot_reach_the_server()
    {
        Assert.Equal(403, (await Send("GET", "", "/meta/info", headers: ("Host", "evil.example"))).Status);
        // This host begins with the server's own domain but ends in another, so a check of the
        // beginning alone would let it in.
        Assert.Equal(403,
            (await Send("GET", "", "/local/messages", headers: ("Host", "lumo.test.evil.example"))).Status);
        Assert.Equal(403, (await Send("GET", "", "/meta/info")).Status);
        Assert.Equal(403,
            (await Send("POST", "", "/dev/do?action=popups", headers: ("Origin", "https://evil.example"))).Status);
        // A path can name the host by itself after "/@", which opens the same page that was
        // refused above without a host.
        Assert.Equal(200, (await Send("GET", "", "/@api.lumo.test/meta/info")).Status);
    }

    [Theory]
    [InlineData("content=%FF%FE")]
    [InlineData("many")]
    [InlineData("large")]
    public async Task A_form_out_of_bounds_is_refused(string form)
    {
        // Makes 101 fields for "many" and two characters more than 1 MiB for "large". The
        // remaining form decodes to bytes that are no valid UTF-8.
        form = form switch
        {
            "many" => string.Concat(Enumerable.Repeat("a=1&", 101)),
            "large" => "a=" + new string('x', 1 << 20),
            _ => form,
        };
        var body = new StringContent(form, new MediaTypeHeaderValue("application/x-www-form-urlencoded"));
        (await Send("POST", "api", "/green/text/status", Person(), body)).Refused("couldn't be read");
    }

    [Fact]
    public async Task A_restart_keeps_ports_data_and_rules_and_ends_what_hangs()
    {
        var (user, endpoints) = (Person("Ada"), Server.Endpoints);
        var arrived = new TaskCompletionSource();
        // Tells when the request has reached the server. A stop before that would find nothing
        // hanging to end.
        Switches.Requested += _ => arrived.TrySetResult();
        // Holds one request only, so that later ones to the same path get through.
        Switches.Add(new("/meta/info", Outcome.Hold) { Times = 1 });
        Switches.Add(new("/version/manifest", Outcome.Fail));
        var hanging = Get(null, "/meta/info");
        await arrived.Task;

        await Server.StopAsync();
        await Assert.ThrowsAsync<HttpRequestException>(() => hanging);
        // A stopped server can't be found through its folder any more, though the data is still
        // there.
        Assert.Null(await ServerEndpoints.FindAsync(Server.Options.DataFolder));

        await Server.RestartAsync();
        Assert.Equal(endpoints, Server.Endpoints);
        Assert.Equal("Ada", (string?)(await Get(user, $"/user/?userId={user.Id}")).Json["name"]);
        // The rule was added before the restart, and its failure shows that switches outlive it.
        Assert.Equal(500, (await Get(null, "/version/manifest")).Status);
    }

    [Fact]
    public async Task A_second_program_finds_the_first_instead_of_sharing_its_folder()
    {
        var second = Options();
        second.Fresh = true;
        Assert.Contains("Another server", await WhyNoStart(second));
        // Fresh asks for the old data to be set aside, yet the refused start must leave the first
        // server's folder alone, so the server can still be found there.
        Assert.Equal(Server.Endpoints, await ServerEndpoints.FindAsync(second.DataFolder));

        await Server.StopAsync();
        // With the first server gone, the same options succeed. Fresh moves the old database into
        // data.old1 instead of deleting it.
        await using (await LumoServer.StartAsync(second)) Assert.True(File.Exists(Path.Combine(Root, "data.old1", "lumo.db")));

        // Nobody can open a folder as a file, as if the lock were another user's.
        var held = Path.Combine(second.DataFolder, "lock");
        File.Delete(held);
        Directory.CreateDirectory(held);
        Assert.Contains(held, await WhyNoStart(second));
        Assert.True(Directory.Exists(held));
    }

    [Theory]
    [InlineData("catalogue/words.txt", "# words\nlonely", "words.txt line 2")]
    [InlineData("catalogue/avatar-assets.json", """[{"id":1}]""", "avatar-assets.json")]
    [InlineData("catalogue/outfits/resident_1007.json", "{}", "resident_1007.json: it is no avatar")]
    [InlineData("catalogue/items.txt", "top_toga | Roomy. | 宽松。", "there is no part top_toga")]
    [InlineData("catalogue/tabs.txt", "102 | actionlist_yoga | Yoga | 瑜伽", "actionlist_yoga is empty")]
    [InlineData("catalogue/notices.json", """
        {"agreement":{"en":"a","zh":"b"},"popups":[],"banners":[],"official":[],
         "about":[{"id":1,"type":1,"title":{"en":"","zh":""},"link":"file:///etc"}]}
        """, "file:///etc")]
    public async Task A_start_that_cannot_work_says_why_and_holds_nothing(string file, string text, string words)
    {
        var options = Options("other");
        // Copies the whole built catalogue first and overwrites one file afterwards, so that this
        // file is the only reason to fail.
        foreach (var built in Directory.GetFiles(options.CatalogueFolder, "*", SearchOption.AllDirectories))
        {
            Write(Path.Combine("catalogue", Path.GetRelativePath(options.CatalogueFolder, built)),
                File.ReadAllBytes(built));
        }

        options.CatalogueFolder = Path.Combine(Root, "catalogue");
        Write(file, text);
        Assert.Contains(words, await WhyNoStart(options));
        // A failed start has to give up its hold on the data folder, or the next try would be told
        // that another server runs there.
        Assert.False(Data.DataFolder.IsHeld(Path.Combine(Root, "other")));
    }

    [Fact]
    public async Task A_port_in_use_is_named()
    {
        // Port 0 lets the system pick a free port, which the listener then keeps until the end of
        // the test.
        using var squatter = new TcpListener(TestPorts.Address, 0);
        squatter.Start();
        var options = Options("other");
        options.RoomPort = ((System.Net.IPEndPoint)squatter.LocalEndpoint).Port;
        Assert.Contains($"{options.RoomPort}", await WhyNoStart(options));
    }

    [Fact]
    public void Arguments_beat_the_settings_file_and_mistakes_are_named()
    {
        // PageSize stands in both places, 7 here and 9 among the arguments, and the 9 wins.
        // SmsTries stands only here and stays 2. The file is found because --data names its
        // folder.
        Write("other/server.json", """{"SmsTries": 2, "PageSize": 7, "Rates": [1, 2, 3], "HomePopups": true}""");
        var options = Options()
            .ReadSettings("--data", Path.Combine(Root, "other"), "--fresh", "--PageSize", "9", "--residents", "quiet");
        Assert.Equal((2, 9, true, true, ResidentMode.Quiet),
            (options.SmsTries, options.PageSize, options.Fresh, options.HomePopups, options.Residents));
        Assert.Equal([1, 2, 3], options.Rates);

        string Complaint(params string[] args) =>
            Assert.Throws<ServerStartException>(() => Options().ReadSettings(args)).Message;
        Assert.Contains("Colour", Complaint("--Colour", "red"));
        Assert.Contains("HttpPort", Complaint("--http", "many"));
        // Parsing an enum in .NET accepts any number as a value, so "7" has to be refused
        // explicitly.
        Assert.Contains("Residents", Complaint("--residents", "7"));
    }

    [Fact]
    public async Task Rules_bend_exactly_the_requests_they_name()
    {
        var user = Person();
        (await Post(null, "/dev/rule", ("path", "/user/property"), ("outcome", "code"), ("value", "A0407"),
            ("times", 1))).Ok();
        (await Post(user, "/user/property")).Refused("coins", "A0407");
        (await Post(user, "/user/property")).Ok();

        // Skip lets the first matching request through unchanged: the first list has its one
        // entry, the second is empty.
        Switches.Add(new("/body/*", Outcome.Empty) { Skip = 1, Method = "GET" });
        Assert.Single((await Get(user, "/body/list")).Ids);
        Assert.Empty((await Get(user, "/body/list")).Ids);

        // Disposing what Add returns takes the rule away again, so it bends requests only within
        // this block.
        using (Switches.Add(new("/meta/info", Outcome.Drop)))
        {
            await Assert.ThrowsAsync<HttpRequestException>(() => Get(null, "/meta/info"));
        }

        Switches.Map("GET", "/mine", http =>
        {
            http.Response.StatusCode = 204;
            return Task.CompletedTask;
        });
        Assert.Equal(204, (await Get(null, "/mine")).Status);
        (await Post(null, "/dev/do", ("action", "other-device"))).Ok();
        // The action stands for a sign-in elsewhere, after which the token used until now is
        // refused.
        Assert.Equal(401, (await Post(user, "/user/property")).Status);

        // Takes effect with the restart: the path that answered Ok a moment ago is then unknown.
        Server.Options.DeveloperRoutes = false;
        await Server.RestartAsync();
        Assert.Equal(404, (await Post(null, "/dev/do", ("action", "popups"))).Status);
    }

    [Fact]
    public void A_log_ends_before_it_fills_the_disk()
    {
        var folder = Directory.CreateDirectory(Path.Combine(Root, "log"));
        var log = new ServerLog(folder.FullName, new() { DataFolder = "" });
        for (var megabytes = 0; megabytes < 60; megabytes++) log.Write(new string('a', 1 << 20));
        // Of 60 MiB written, the file keeps at least 50 and less than 52, as the shift rounds
        // down. Single also demands that the rest didn't go into a second file.
        Assert.InRange(folder.GetFiles().Single().Length >> 20, 50, 51);
    }

    [Fact]
    public async Task Housekeeping_keeps_a_week_of_copies_that_open_and_removes_only_strays()
    {
        var user = Person("Ada");
        (await Post(user, "/user/profile/update", ("avatar", await Upload(user, "avatar/kept.jpg")))).Ok();
        // Lies among the stored objects without any record that uses it, unlike kept.jpg, which is
        // the user's avatar.
        Write("data/objects/lumo-image-001/ab/stray", "x");
        // Nine daily runs make nine copies, of which the seven checked below remain.
        for (var day = 0; day < 9; day++)
        {
            Server.Backend.Area<Housekeeping>().Run();
            Pass(TimeSpan.FromDays(1));
        }

        var copies = Directory.GetFiles(Path.Combine(Root, "data/copies"));
        Assert.Equal(7, copies.Length);
        // The files come in no promised order, but whichever is first must hold Ada, who was there
        // before the first run.
        using var copy = new Data.Sql(copies[0]);
        Assert.Equal("Ada", copy.Text("SELECT name FROM account WHERE id = ?1", user.Id));
        Assert.False(File.Exists(Path.Combine(Root, "data/objects/lumo-image-001/ab/stray")));
        Assert.Equal(200, (await Send("GET", "img", "/avatar/kept.jpg")).Status);

        // Who plays once in a month also has one to fall back on when the newest is damaged.
        Pass(TimeSpan.FromDays(30));
        Server.Backend.Area<Housekeeping>().Run();
        // All seven copies are over a week old by now; one of them stays beside the new one.
        Assert.Equal(2, Directory.GetFiles(Path.Combine(Root, "data/copies")).Length);
    }
}
