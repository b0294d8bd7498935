/*
 * Tests how people get into their accounts and out of them: codes by phone, outside identities,
 * operators, invitations, and the closing and erasing of an account. Most tests ask for a code
 * with AskCode, which reads it from the Codes that ServerTest collects, and answer it with Try;
 * SignIn does both and UserOf turns the reply into an id and a token. Time is moved by Pass, and a
 * restart makes the server look at the new day. Elsewhere plays a caller at a second address, as
 * limits on guessing depend on where a call comes from.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;
using Lumo.Server.People;

namespace Lumo.Server.Tests;

public class SignInTests : ServerTest
{
    /// <summary>
    /// Lies outside the 138 numbers that Person hands out, so the two never meet in one account.
    /// </summary>
    const string Phone = "13912345678";

    async Task<string> AskCode()
    {
        (await Post(null, "/sms", ("phoneNumber", Phone))).Ok();
        return Codes[Phone];
    }

    Task<Reply> Try(string code) => Post(null, "/login", ("phoneNumber", Phone), ("code", code));

    /// <summary>
    /// Answers 0 when no code is valid, be it used, expired, guessed to death or lost in a restart.
    /// </summary>
    async Task<int> SecondsLeft() => int.Parse((await Post(null, "/sms/expire", ("phoneNumber", Phone))).Text);

    async Task<User> SignIn() => UserOf(await Try(await AskCode()));

    /// <summary>
    /// The id comes from the body, but the token from a header of the reply.
    /// </summary>
    static User UserOf(Reply reply) => new((long)reply.Ok().Json["id"]!, reply.Header("user-token")!);

    Task<Reply> Local(string path, params (string, object)[] fields) =>
        Send("POST", "api", path, null, Form(fields), ("lumo-local", "1"));

    /// <summary>Calls from another address of this machine.</summary>
    HttpClient Elsewhere() => new(new SocketsHttpHandler
    {
        UseProxy = false,
        ConnectCallback = async (_, cancellation) =>
        {
            var socket = new Socket(SocketType.Stream, ProtocolType.Tcp);
            // Binding before connecting fixes the address that the server sees as the caller's;
            // port 0 lets the system pick a free one.
            socket.Bind(new IPEndPoint(IPAddress.Parse("127.0.0.2"), 0));
            await socket.ConnectAsync(Server.Endpoints.Http, cancellation);
            return new NetworkStream(socket, ownsSocket: true);
        },
    });

    /// <summary>
    /// Names the site in the path instead of the Host header and sends no token. Both fields go to
    /// either route, so /sms gets a code it has no use for.
    /// </summary>
    async Task<HttpStatusCode> AskFrom(HttpClient caller, string path, string code) => (await caller.PostAsync(
        $"http://{Server.Endpoints.Http}/@api.lumo.test{path}", Form(("phoneNumber", Phone), ("code", code)))).StatusCode;

    [Fact]
    public async Task A_first_sign_in_makes_an_account_that_start_up_can_load_and_a_later_one_resumes_it()
    {
        var code = await AskCode();
        Assert.InRange(await SecondsLeft(), 1, 120);
        Assert.Contains($"<b>{code}</b>", (await Send("GET", "", "/local/messages")).Text);

        var user = UserOf(await Try(code));
        Assert.Equal("", (string?)(await Get(user, $"/user/?userId={user.Id}")).Json["name"]);
        Assert.Equal($$"""{"id":{{user.Id}},"userId":{{user.Id}},"coin":2000,"diamond":300,"leaf":50,"gachaCoin":20}""",
            (await Post(user, "/user/property")).Text);
        Assert.Contains("\"body\":null", (await Post(user, "/body/get")).Text);
        (await Post(user, "/mission/login/progress")).Ok();

        (await Try(code)).Refused("no longer valid");
        // Signing in used the code up, so no time is left on it and the page of messages has
        // dropped the number.
        Assert.Equal(0, await SecondsLeft());
        Assert.DoesNotContain(Phone, (await Send("GET", "", "/local/messages")).Text);
        Assert.Equal(user.Id, (await SignIn()).Id);
    }

    [Fact]
    public async Task A_code_is_told_only_to_a_local_program_and_a_restart_calls_for_a_new_one()
    {
        const string Path = $"/local/code?phoneNumber={Phone}";
        var code = await AskCode();
        Assert.Equal(code, (await Send("GET", "api", Path, headers: ("lumo-local", "1"))).Text);
        // The same request without the lumo-local header must not reveal the code.
        Assert.NotEqual(200, (await Send("GET", "api", Path)).Status);

        await Server.RestartAsync();
        Assert.Equal(0, await SecondsLeft());
    }

    [Fact]
    public async Task A_code_dies_of_age_and_of_wrong_tries()
    {
        var code = await AskCode();
        // A code lives 120 seconds, so 121 is just too late.
        Pass(TimeSpan.FromSeconds(121));
        (await Try(code)).Refused("no longer valid");

        code = await AskCode();
        (await Try("none")).Refused("4 tries left");
        // The first wrong try left 4 of 5. These four arrive together and must be counted one by
        // one, after which even the right code is refused.
        await Task.WhenAll(Enumerable.Range(0, 4).Select(_ => Try("none")));
        Assert.Equal(0, await SecondsLeft());
        (await Try(code)).Refused("no longer valid");
    }

    [Fact]
    public async Task Who_asks_again_gets_the_same_code_and_an_hour_has_ten()
    {
        var code = await AskCode();
        // Asking again while a code is valid returns that code and doesn't count towards the ten.
        // The nine rounds below bring the count to ten within 1089 seconds; the eleventh request,
        // at 1210 seconds, is refused, and an hour later there are codes again.
        for (var i = 0; i < 20; i++) Assert.Equal(code, await AskCode());
        for (var i = 0; i < 9; i++)
        {
            Pass(TimeSpan.FromSeconds(121));
            await AskCode();
        }

        Pass(TimeSpan.FromSeconds(121));
        (await Post(null, "/sms", ("phoneNumber", Phone))).Refused("Enough codes");
        Pass(TimeSpan.FromMinutes(61));
        await SignIn();
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task Who_guesses_from_elsewhere_has_few_tries_and_keeps_nobody_out(bool isNewcomer)
    {
        if (!isNewcomer)
        {
            // Signed in from another address than that from which the program is used by now.
            var user = await SignIn();
            // Makes the current address differ from the account's home; the call that follows with
            // a valid token then shows that the account is in use from here.
            Sql("UPDATE account SET home = '127.0.0.3' WHERE id = ?1", user.Id);
            (await Post(user, "/user/property")).Ok();
        }

        using var elsewhere = Elsewhere();
        Task<HttpStatusCode> Ask(string path) => AskFrom(elsewhere, path, "none");

        // Asked for before the guessing starts, since the end of the test needs to know whether
        // this very code outlives it.
        var code = await AskCode();
        var guesses = 0;
        while (await Ask("/sms") == HttpStatusCode.OK)
        {
            for (var i = 0; i < 5; i++, guesses++) Assert.NotEqual(HttpStatusCode.OK, await Ask("/login"));
        }

        // Two rounds of five wrong tries, then the other address gets no more codes. The owner's
        // code still works, and so does a fresh one, so the limit falls on the guesser and not on
        // the number.
        Assert.Equal(10, guesses);
        UserOf(await Try(code));
        await SignIn();
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task Who_has_asked_for_a_code_on_one_line_may_type_it_on_another(bool isNewcomer)
    {
        if (!isNewcomer) (await Post(await SignIn(), "/user/property")).Ok();
        using var elsewhere = Elsewhere();
        var code = await AskCode();
        // Four wrong tries leave one of five, and the right code must pass on it though it was
        // asked for from another address.
        for (var wrong = 0; wrong < 4; wrong++) Assert.NotEqual(HttpStatusCode.OK, await AskFrom(elsewhere, "/login", "none"));
        Assert.Equal(HttpStatusCode.OK, await AskFrom(elsewhere, "/login", code));
    }

    [Fact]
    public async Task Who_leaves_a_try_of_each_code_has_no_more_of_them()
    {
        var guesses = 0;
        while ((await Post(null, "/sms", ("phoneNumber", Phone))).Status == 200)
        {
            // Stops one try short of the five that kill a code, then lets it expire. Wrong tries
            // have to be counted across codes, or this could go on: 3 codes with 4 tries each make
            // the 12 below.
            for (var i = 0; i < 4; i++, guesses++) (await Try("none")).Refused("left");
            Pass(TimeSpan.FromSeconds(121));
        }

        Assert.Equal(12, guesses);
    }

    [Fact]
    public async Task Who_guesses_all_day_long_has_few_tries_more()
    {
        var guesses = 0;
        // 23 rounds of 61 minutes come to 23 hours and 23 minutes, which stays within a day while
        // each round leaves the hourly limit behind. Only 20 guesses, or four codes of five tries,
        // fit into it. Three hours more pass the day's end, and the owner can sign in again.
        for (var hour = 0; hour < 23; hour++, Pass(TimeSpan.FromMinutes(61)))
        {
            while ((await Post(null, "/sms", ("phoneNumber", Phone))).Status == 200)
            {
                for (var i = 0; i < 5; i++, guesses++) Assert.NotEqual(200, (await Try("none")).Status);
            }
        }

        Assert.Equal(20, guesses);
        Pass(TimeSpan.FromHours(3));
        await SignIn();
    }

    [Fact]
    public async Task Who_tries_one_number_after_the_other_has_few_tries_for_all_of_them_and_keeps_nobody_out()
    {
        // This sign-in and the call after it make the account one that is at home at this address,
        // which is what spares it from the limit reached below.
        var home = await SignIn();
        (await Post(home, "/user/property")).Ok();
        var number = 13800000000;
        // Moves on to the next number, gives it an account unless a newcomer is wanted, asks for a
        // code and sends what answer makes of it. The number stays at the last one used, so a test
        // can try the same one again.
        async Task<Reply> TryNext(Func<string, string> answer, bool isNewcomer = false)
        {
            number++;
            if (!isNewcomer) Switches.SignIn($"{number}", null);
            (await Post(null, "/sms", ("phoneNumber", number))).Ok();
            return await Post(null, "/login", ("phoneNumber", number), ("code", answer(Codes[$"{number}"])));
        }

        // Twenty right answers use up nothing. Fifty wrong ones, each on a number of its own, use
        // up what the address has for existing accounts, so that even a right code is refused
        // next.
        for (var person = 0; person < 20; person++) (await TryNext(code => code)).Ok();
        for (var guess = 0; guess < 50; guess++) (await TryNext(_ => "none")).Refused("left");
        (await TryNext(code => code)).Refused("Enough codes");

        // Neither newcomers nor those who live there, who may mistype as well.
        (await TryNext(_ => "none", isNewcomer: true)).Refused("left");
        (await Post(null, "/login", ("phoneNumber", number), ("code", Codes[$"{number}"]))).Ok();
        // The condition does the work: it asks for codes for ever new numbers until the address
        // gets none. The account at home must still sign in after that and may mistype once; its
        // second wrong try is refused for good.
        while ((await Post(null, "/sms", ("phoneNumber", ++number))).Status == 200) { }
        await SignIn();
        await AskCode();
        (await Try("none")).Refused("left");
        (await Try("none")).Refused("Enough codes");
    }

    /// <summary>
    /// One number starts with 129, one has ten digits, and one has the right length of eleven
    /// characters but holds markup.
    /// </summary>
    [Theory]
    [InlineData("12912345678")]
    [InlineData("1391234567")]
    [InlineData("139<b>45678")]
    public async Task Odd_numbers_get_no_code(string phone) =>
        (await Post(null, "/sms", ("phoneNumber", phone))).Refused("phone number");

    [Fact]
    public async Task A_token_ends_by_replacement_sign_out_or_disuse_and_is_never_stored()
    {
        var ends = new List<SessionEnd>();
        Server.Backend.Sessions.Ended += (_, end) => ends.Add(end);
        var first = await SignIn();
        var second = await SignIn();
        Assert.Equal(401, (await Post(first, "/user/property")).Status);
        (await Post(first, "/logout")).Ok();
        (await Post(second, "/user/property")).Ok();
        (await Post(second, "/logout")).Ok();
        Assert.Equal(401, (await Post(second, "/user/property")).Status);
        // Two endings are told, though four things happened: signing out with the token that was
        // already replaced succeeds but raises no event.
        Assert.Equal([SessionEnd.Replaced, SessionEnd.SignedOut], ends);

        // Each device hears its own reason, also after a restart.
        var old = await SignIn();
        await SignIn();
        await Server.RestartAsync();
        // The reason for the replaced token is kept across the restart, so it gets another code
        // than a token the server never knew.
        Assert.Equal(("A0431", "A0100"),
            (Code(await Post(old, "/user/property")), Code(await Post(new(1, "unknown"), "/user/property"))));

        static string? Code(Reply reply) => reply.Header("lumo-code");

        // One day alone may come from a wrong clock.
        var (third, other) = (await SignIn(), Person());
        Pass(TimeSpan.FromDays(91));
        (await Post(third, "/user/property")).Ok();
        // One leap of 91 days didn't end the session. Here another person's calls let the server
        // see seven separate dates, 210 days in all, in which the third token isn't used.
        for (var month = 0; month < 7; month++)
        {
            Pass(TimeSpan.FromDays(30));
            (await Post(other, "/user/property")).Ok();
        }

        Assert.Equal(401, (await Post(third, "/user/property")).Status);

        // Stopping first leaves the data files complete and free to be read.
        await Server.StopAsync();
        Assert.All(Directory.GetFiles(Server.Options.DataFolder, "*", SearchOption.AllDirectories), file =>
            Assert.DoesNotContain(third.Token, File.ReadAllText(file)));
    }

    [Fact]
    public async Task Who_is_signed_out_while_a_form_still_comes_is_not_heard()
    {
        var old = await SignIn();
        using var line = new TcpClient();
        await line.ConnectAsync(Server.Endpoints.Http);
        // Content-Length promises 10 bytes, but only the 6 of intro= are sent. The token is still
        // valid at this moment; the sign-in below replaces it before the last 4 bytes arrive, so a
        // check made on the headers alone would let the change through.
        var request = $"POST /user/profile/update HTTP/1.1\r\nHost: api.lumo.test\r\nuser-token: {old.Token}\r\n"
            + "Content-Length: 10\r\n\r\nintro=";
        await line.GetStream().WriteAsync(Encoding.ASCII.GetBytes(request));
        await SignIn();
        await line.GetStream().WriteAsync("late"u8.ToArray());
        Assert.StartsWith("HTTP/1.1 401", await new StreamReader(line.GetStream()).ReadLineAsync());
    }

    [Fact]
    public async Task An_outside_identity_needs_its_own_fresh_token()
    {
        var uid = (string)(await Local("/local/identities", ("type", "GOOGLE"), ("name", "Ada"))).Json["uid"]!;
        var other = (string)(await Local("/local/identities", ("type", "GOOGLE"), ("name", "Bo"))).Json["uid"]!;
        async Task<string> Token() =>
            (await Local("/local/identities/token", ("type", "GOOGLE"), ("uid", uid))).Ok().Text;
        Task<Reply> Enter(string who, string token) =>
            Post(null, "/login-by-type", ("identityType", "GOOGLE"), ("uid", who), ("identifier", token));

        // A token works once, for the uid it was made for, and not after six minutes. The refusals
        // don't lock the identity: a fresh token leads to the same account at the end.
        var token = await Token();
        var user = UserOf(await Enter(uid, token));
        (await Enter(uid, token)).Refused("couldn't be confirmed");
        (await Enter(other, await Token())).Refused("couldn't be confirmed");
        token = await Token();
        Pass(TimeSpan.FromMinutes(6));
        (await Enter(uid, token)).Refused("couldn't be confirmed");
        Assert.Equal(user.Id, UserOf(await Enter(uid, await Token())).Id);
    }

    [Fact]
    public async Task A_sleeping_account_wakes_in_time_and_is_erased_later()
    {
        var (user, watcher) = (await SignIn(), Person());
        (await Post(user, "/user/profile/update", ("name", "Ada"), ("avatar", await Upload(user, "avatar/a.jpg")))).Ok();
        // The comment and the star on somebody else's post leave rows outside the account, and a
        // notice to the watcher, which erasing has to find as well.
        var post = Publish(watcher);
        (await Post(user, "/comment/send", ("type", 1), ("streamId", post), ("content", "Hi"))).Ok();
        (await Post(user, "/stream/star", ("streamId", post))).Ok();
        Assert.Contains("15 days", (await Post(user, "/user/deactivate/submit", ("message", "Bye"))).Text);
        Assert.Equal(401, (await Post(user, "/user/property")).Status);
        Assert.Equal("A0412", (await Get(watcher, $"/user/?userId={user.Id}")).Code);

        // 14 of the 15 days have gone, so signing in wakes the same account. It is then closed
        // again, and the count starts anew.
        Pass(TimeSpan.FromDays(14));
        var woken = await SignIn();
        Assert.Equal(user.Id, woken.Id);
        (await Post(woken, "/user/deactivate/submit")).Ok();

        // Several days must agree that the time is over.
        Pass(TimeSpan.FromDays(16));
        await Server.RestartAsync();
        Assert.Equal("A0412", (await Get(watcher, $"/user/?userId={user.Id}")).Code);
        // After the single leap of 16 days the account was still only asleep (A0412). Four more
        // days, each met by a restart, confirm the date; then the number leads to a new account,
        // the old id is unknown (A0402) and the name is free.
        for (var day = 0; day < 4; day++)
        {
            Pass(TimeSpan.FromDays(1));
            await Server.RestartAsync();
        }

        Assert.NotEqual(user.Id, (await SignIn()).Id);
        Assert.Equal("A0402", (await Get(watcher, $"/user/?userId={user.Id}")).Code);
        (await Post(watcher, "/user/profile/update", ("name", "Ada"))).Ok();

        // Run by hand, so that the test needn't wait for the cleaning that removes what the
        // account left in other tables and the portrait's file.
        Server.Backend.Area<Hosting.Housekeeping>().Run();
        Assert.Equal(0, Server.Backend.Db.Read(sql => sql.Number("""
            SELECT (SELECT count(*) FROM comment WHERE account = ?1) + (SELECT count(*) FROM post_like WHERE account = ?1)
                + (SELECT count(*) FROM notice WHERE actor = ?1)
            """, user.Id)));
        Assert.Equal(404, (await Send("GET", "img", "/avatar/a.jpg")).Status);
    }

    [Fact]
    public async Task Who_closes_an_account_and_comes_back_after_two_months_finds_no_trace_of_it_on_the_disk()
    {
        var (user, other) = (await SignIn(), Person());
        (await Post(user, "/user/profile/update", ("name", "Zebra"), ("intro", "Zebra"))).Ok();
        (await Post(user, "/comment/send", ("type", 1), ("streamId", Publish(other)), ("content", "Zebra"))).Ok();
        (await Post(user, "/report/", ("type", 3), ("sourceId", other.Id), ("accusedId", other.Id),
            ("description", "Zebra"), ("label", "Zebra"), ("screenshotList", ""))).Ok();
        (await Post(user, "/user/feedback", ("description", "Zebra"), ("occurredTime", 1), ("contact", Phone))).Ok();
        (await Post(user, "/user/deactivate/submit", ("message", "Zebra"), ("contact", Phone))).Ok();
        await Server.StopAsync();
        // Proves that the search finds the words while they are there; without it, an empty result
        // at the end would say nothing.
        Assert.NotEmpty(Traces());

        // Three days must agree that the time is over, and the copies of the others go a week later.
        foreach (var days in (int[])[60, 1, 1, 7])
        {
            Pass(TimeSpan.FromDays(days));
            await Server.RestartAsync();
            Server.Backend.Area<Hosting.Housekeeping>().Run();
            await Server.StopAsync();
        }

        Assert.Empty(Traces());

        // Latin1 turns each byte into one character, so database files can be searched like text.
        // The pattern with var always matches and merely names the text for the two tests after
        // it.
        string[] Traces() => [.. Directory.GetFiles(Path.Combine(Root, "data"), "*", SearchOption.AllDirectories)
            .Where(file => Encoding.Latin1.GetString(File.ReadAllBytes(file)) is var text
                && (text.Contains("zebra", StringComparison.OrdinalIgnoreCase) || text.Contains(Phone)))];
    }

    [Fact]
    public async Task A_clock_that_was_wrong_once_erases_nobody_and_blocks_nothing_for_weeks()
    {
        var (sleeper, user) = (await SignIn(), Person("Ada"));
        // Two cards cover both renames, so that a refusal comes from the waiting time.
        Sql("UPDATE account SET rename_cards = 2 WHERE id = ?1", user.Id);
        (await Post(sleeper, "/user/deactivate/submit")).Ok();
        // The server runs under this wrong date just once, which must not be enough to erase the
        // sleeper.
        Pass(TimeSpan.FromDays(60));
        await Server.RestartAsync();
        (await Post(user, "/user/rename", ("name", "Bea"))).Ok();
        for (var i = 0; i < 10; i++) (await Post(null, "/sms", ("phoneNumber", "13900000009"))).Ok();

        // Back at the true date, the rename and the codes bear times 60 days ahead. The wait must
        // be cut to 7 days instead of 67, and a code must be given at once.
        Pass(TimeSpan.FromDays(-60));
        await Server.RestartAsync();
        (await Post(null, "/sms", ("phoneNumber", "13900000009"))).Ok();
        (await Post(user, "/user/rename", ("name", "Cleo"))).Refused("in 7 days");
        Pass(TimeSpan.FromDays(7));
        (await Post(user, "/user/rename", ("name", "Cleo"))).Ok();
        Assert.Equal(sleeper.Id, (await SignIn()).Id);
    }

    [Fact]
    public async Task Only_an_operator_enters_other_accounts()
    {
        // This is the OperatorPhone of the options; no other mark makes the account an operator's.
        var (id, token) = Switches.SignIn("19900000000");
        var (boss, user) = (new User(id, token), Person("Ada"));
        Assert.Equal(("1", "0"),
            ((await Get(boss, "/user/operator/is")).Text, (await Get(user, "/user/operator/is")).Text));
        (await Post(user, "/login/quick", ("identifier", boss.Id))).Refused("operators only");
        (await Post(boss, "/login/quick", ("identifier", boss.Id))).Refused("owner");
        Assert.Equal(user.Id, UserOf(await Post(boss, "/login/quick", ("identifier", user.Id))).Id);

        var made = (await Post(boss, "/register/quick")).Ok();
        // Only the token is sent with a request, so 0 does as the id. The reply's text is the new
        // account's id, and the operator's own session goes on beside it.
        Assert.Equal(made.Text,
            (await Post(new(0, made.Header("user-token")!), "/user/property")).Json["userId"]!.ToJsonString());
        (await Post(boss, "/user/property")).Ok();
    }

    [Fact]
    public async Task An_invitation_code_is_somebody_elses_and_works_once()
    {
        var (host, guest) = (Person(), Person());
        // The code to invite with is the uid in the host's profile. The guest's failed attempt
        // with an unknown code doesn't count as the one use.
        var code = (string)(await Get(host, $"/user/?userId={host.Id}")).Json["uid"]!;
        (await Post(host, "/invite/code/use", ("code", code))).Refused("your own");
        (await Post(guest, "/invite/code/use", ("code", "00000000"))).Refused("Nobody");
        (await Post(guest, "/invite/code/use", ("code", code))).Ok();
        (await Post(guest, "/invite/code/use", ("code", code))).Refused("already used");
    }
}
