/*
 * Follows an account through signing in, loading, losing the network and signing out. A load reads
 * the profile, the balances and the body, and the tests fault or hold these requests one by one to
 * see what DataManager keeps. The rule behind many of them is that a refusal ends the sign-in
 * while a lost network doesn't, and that an answer arriving after the user has left changes
 * nothing. One loading state admits a single operation at a time, which CheckLoading reports as
 * free.
 */
using System.Text.Json.Nodes;
using Lumo.App.Data;
using Lumo.App.Net;
using Lumo.Server;

namespace Lumo.Client.Tests;

public class SignInTests : AccountTest
{
    /// <summary>
    /// The reads that make up a load with a stored token.
    /// </summary>
    static readonly string[] LoadPaths = ["/user/", "/user/property", "/body/get"];

    static int[] Balances => [.. Enum.GetValues<CurrencyType>().Select(Data.GetUserCurrencyCount)];

    [Fact]
    public void A_phone_sign_in_outlasts_the_run()
    {
        Server.Switches.SignIn(Ada, "Ada", DefaultAvatar);
        var code = AskForCode(Ada);
        // Picks a code that is sure to differ from the real one. The refusal must free the loading
        // state and start no load.
        var wrong = Finish(Data.Login(Ada, code == "0000" ? "1111" : "0000"));
        Assert.Equal((false, 'A', true), (wrong.success, wrong.code![0], Data.CheckLoading()));
        Assert.Equal(0, Requests("/user/property"));

        Assert.True(Finish(Data.Login(Ada, code)) is { success: true, Ok: true });
        // Signing in by phone doesn't read the profile separately, while a sign-in from the stored
        // token does, so the counts go from 0, 1, 1 to 1, 2, 2 after the restart.
        Assert.Equal([0, 1, 1], LoadPaths.Select(Requests));
        var token = Prefs.Text(LocalDataStore.UserTokenKey);

        Restart();
        LoadDemo();
        Assert.Null(Data.userInfo);
        Assert.True(Data.Init());
        Assert.True(Finish(Data.Login()).success);

        Assert.Equal([1, 2, 2], LoadPaths.Select(Requests));
        Assert.Equal((true, true, "Ada"), (Data.ready, Data.loggedIn, Data.userInfo!.name));
        Assert.Equal([0, 2000, 300, 50, 20], Balances);
        Assert.Equal(DefaultAvatar, Data.bodyParameter!.body);
        Assert.Equal("CfOrvinBodyNew", Data.GetCurrentCharacterConfig()!.bodyAsset!.assetName);
        Assert.Equal("Ada", UserDataManager.Instance.GetData(Data.userInfo.id)!.name);
        Until(() => ServerMetaData.Current.GetCurrentServerDateTime().Year > 2000);
        // Neither the token nor the phone number may be written to the log.
        Assert.DoesNotContain(Logged, line => line.Contains(token) || line.Contains(Ada));
    }

    [Fact]
    public void An_outside_account_signs_in_without_name_or_avatar()
    {
        var uid = (string)JsonNode.Parse(Local("/local/identities", "name", "Ada"))!["uid"]!;
        Assert.False(Finish(Data.OverseaLogin("GOOGLE", "made up", uid)).success);

        Assert.True(Finish(Data.OverseaLogin("GOOGLE", Local("/local/identities/token", "uid", uid), uid)).success);
        // An account without name or avatar still signs in: it has a body id, but no configuration
        // can be made from the empty body.
        Assert.Equal("", Data.userInfo!.name);
        Assert.True(Data.GetCurrentCharacterBodyId() > 0);
        Assert.Null(Data.GetCurrentCharacterConfig());

        // Asks the test server's own endpoints, which stand outside the client's sign-in, for an
        // identity or its token. The answer is returned as plain text, JSON in one case and a bare
        // token in the other.
        static string Local(string path, string field, string value)
        {
            var form = new WwwForm { { "type", "GOOGLE" }, { field, value } };
            using var reply =
                Finish(HttpManager.Instance.HttpPost(path, form, HttpParam.Get().SetHeader("lumo-local", "1")));
            return reply.Text;
        }
    }

    [Fact]
    public void Without_a_stored_user_nothing_is_asked()
    {
        StoreSignIn();
        // A token without a user id isn't enough to load. The client is ready and signed out, and
        // not marked unreachable, since no request was made.
        Prefs.Set(LocalDataStore.UserIdKey, "");

        Assert.False(Finish(Data.Login()).success);
        Assert.Equal((true, false, false), (Data.ready, Data.loggedIn, Data.Unreachable));
        Assert.Empty(Seen);
    }

    [Fact]
    public void A_lost_network_signs_nobody_out()
    {
        (Outcome, string)[] faults = [(Outcome.Drop, ""), (Outcome.Fail, "503"), (Outcome.Body, "<html>Hotel</html>")];
        StoreSignIn();
        var token = Prefs.Text(LocalDataStore.UserTokenKey);
        // Each read is met by a dropped connection, a 503 and a page of HTML with a good status,
        // as a hotel's network might send. In all nine cases the token must stay, so that a later
        // sign-in can succeed.
        foreach (var path in LoadPaths)
        {
            foreach (var (outcome, value) in faults)
            {
                using var fault = Fault(path, outcome, value);
                Assert.False(Finish(Data.Login()).success);
                Assert.Equal((path, outcome, true, false), (path, outcome, Data.Unreachable, Data.loggedIn));
                Assert.Equal(token, Prefs.Text(LocalDataStore.UserTokenKey));
            }
        }

        Assert.True(Finish(Data.Login()).success);
        // For a user who is already signed in, a failed refresh keeps the old values and doesn't
        // set Unreachable.
        using (Fault("/*", Outcome.Drop))
        {
            Assert.False(Finish(Data.RefreshConsumablesCoinDiamond()));
        }

        Assert.Equal((false, "Ada", 2000), (Data.Unreachable, Data.userInfo!.name, Data.GetUserCoinsCount()));
        Assert.Equal(token, Prefs.Text(LocalDataStore.UserTokenKey));
    }

    /// <summary>
    /// Two failures leave the third try to succeed; three use up the tries. The read is sent three
    /// times in both cases.
    /// </summary>
    [Theory]
    [InlineData(2, true)]
    [InlineData(3, false)]
    public void Each_read_is_tried_three_times(int failures, bool success)
    {
        StoreSignIn();
        foreach (var path in LoadPaths)
        {
            using var fault = Fault(path, Outcome.Fail, times: failures);
            // Without a user in memory, the next sign-in has to load the profile again. Counting
            // from here leaves out the requests of earlier rounds.
            Data.userInfo = null;
            var before = Requests(path);
            Assert.Equal((success, 3), (Finish(Data.Login()).success, Requests(path) - before));
        }
    }

    [Fact]
    public void Nothing_of_an_account_waits_for_the_rest()
    {
        StoreSignIn();
        using (Hold("/user/", Data.Login, out var load))
        {
            // The profile request is still held when the other two are seen, so the reads are sent
            // side by side and not one after another.
            Until(() => LoadPaths.All(path => Requests(path) == 1));
            Assert.False(load.IsCompleted);
        }

        Until(() => Data.loggedIn);
    }

    [Fact]
    public void A_replaced_token_is_a_refusal()
    {
        StoreSignIn();
        // A newer sign-in of the same user on the server invalidates the stored token. The answer
        // is then a refusal, so Unreachable stays false.
        Server.Switches.SignIn(Ada);

        Assert.False(Finish(Data.Login()).success);
        Assert.Equal((false, false, null), (Data.Unreachable, Data.loggedIn, Data.userInfo));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_world_connection_lasts_as_long_as_the_sign_in(bool takenByAnotherDevice)
    {
        var world = LumoNetworkManager.Instance;
        // The server address must be known before the sign-in, which opens the world connection.
        Finish(ServerAddress.Init(ServerType.CN, Lumo.App.App.AppMode.Development));
        SignIn();
        Until(() => world.isLogin);

        // Both ways must end alike: no user, no socket, no stored token and the loading state free
        // again.
        if (takenByAnotherDevice) Server.Switches.SignIn(Ada);
        else Finish(Data.Logout());

        Until(() => Data.userInfo == null && Data.CheckLoading() && !world.IsSocketConnected);
        Assert.False(world.isLogin || Prefs.Has(LocalDataStore.UserTokenKey));
    }

    [Fact]
    public void Who_has_signed_out_reports_no_status()
    {
        const string Path = "/user/online-status/modify";
        // A failing report might be tried again after the sign-out. The count must therefore stay
        // the same over the 11 seconds waited below.
        using var fault = Fault(Path, Outcome.Fail);
        SignIn();
        Until(() => Requests(Path) > 0);
        Finish(Data.Logout());
        var before = Requests(Path);
        Finish(Wait.Seconds(11));
        Assert.Equal(before, Requests(Path));
    }

    [Fact]
    public void The_body_text_decides_the_load()
    {
        (string Body, bool Loads)[] cases = [("\" NULL \"", true), ("\"\"", true), ("null", true), ("\"{oh\"", false)];
        StoreSignIn();
        // Empty, null and the word NULL with spaces all mean no body and let the load succeed.
        // Unreadable text fails it without marking the server unreachable, and id and text are
        // still kept.
        foreach (var (body, loads) in cases)
        {
            using var fault = Fault("/body/get", Outcome.Body, $$"""{"id":7,"body":{{body}}}""");
            Assert.Equal((body, loads), (body, Finish(Data.Login()).success));
            Assert.Equal((7, loads ? null : "{oh"), (Data.GetCurrentCharacterBodyId(), Data.bodyParameter!.body));
            Assert.False(Data.Unreachable);
        }
    }

    [Fact]
    public void Another_users_balances_fail_the_sign_in_but_its_token_stays()
    {
        // The answer names another user, so its 5 coins must not be taken over. It isn't asked for
        // again, and the token survives because the sign-in itself was accepted.
        Fault("/user/property", Outcome.Body, """{"userId":987654,"coin":5}""");

        var result = Finish(Data.Login(Ada, AskForCode(Ada)));

        Assert.Equal((false, "-1199", LumoNetError.ConnectionUnstable), (result.success, result.code, result.error));
        Assert.Equal((1, 0), (Requests("/user/property"), Data.GetUserCoinsCount()));
        Assert.True(Prefs.Has(LocalDataStore.UserTokenKey) && Data.CheckLoading());
    }

    [Fact]
    public void While_one_operation_runs_the_others_are_refused()
    {
        SignIn();
        // The held sign-out occupies the loading state. Changes are refused at once without a
        // request, and reading the current configuration gives null too; the single body request
        // counted below comes from SignIn.
        using (Hold("/logout", Data.Logout, out _))
        {
            var phone = Finish(Data.Login(Ben, "1234"));
            Assert.Equal((false, "-1", ""), (phone.success, phone.code, phone.error));
            Assert.False(Finish(Data.Login()).success || Finish(Data.Logout()) || Finish(Data.SetBody(1, new())));
            Assert.Equal(SaveCode.Busy, Finish(Data.UpdateAndSaveCurrentCharacter(DefaultAvatar)));
            Assert.Null(Data.GetCurrentCharacterConfig());
            Assert.Null(Finish(Data.GetBodyConfig("cf_toon_default_character_config")));
            Assert.Equal((0, 0, 1), (Requests("/login"), Requests("/body/set"), Requests("/body/get")));
        }

        Until(Data.CheckLoading);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Sign_out_leaves_nothing_of_the_user(bool offline)
    {
        SignIn();
        var token = Prefs.Text(LocalDataStore.UserTokenKey);
        Prefs.Set("volume", 3);
        var head = Texture.FromPixels(1, 1, [1, 2, 3, 255]);
        Data.SetProfileHead(head);
        Data.ReceiveRewards("""{"payloadList":[{"type":"asset","data":{"assetName":"hat"}}]}""");
        Assert.True(Finish(Data.RefreshRenameCardInfo()) && Data.IsUserOwned("hat"));
        // Posts and comments are shared by the views and carry marks that belong to the signed-in
        // user. Signing out resets stars, follows, friendship and blocks, but leaves what is true
        // for anyone, such as the star count and the name.
        var post = PostDataManager.Instance.UpdateData(new() { id = 1, isStar = 1, starCount = 4 },
            new() { id = 900, name = "Friend", isFollowing = 1, friendshipLevel = 3, inBlockList = true })!;
        var comment = CommentDataManager.Instance.UpdateData(new() { id = 1, isStar = 1 }, new() { id = 901 })!;
        if (offline) Fault("/logout", Outcome.Drop);

        // Succeeds offline as well, because the local data is cleared without waiting for the
        // server's consent.
        Assert.True(Finish(Data.Logout()));
        Frames();

        Assert.All(new object?[] { Data.userInfo, Data.bodyParameter, Data.profileHead, Data.GetUserRenameCardInfo() },
            Assert.Null);
        Assert.Equal([0, 0, 0, 0, 0], Balances);
        Assert.False(head.Alive || Data.IsUserOwned("hat") || post.user.inBlockList);
        Assert.Equal([0, 0, 0, 0],
            new[] { post.isStar, comment.isStar, post.user.isFollowing, post.user.friendshipLevel });
        Assert.Equal((4, "Friend"), (post.starCount, post.user.name));
        // Reads the file itself, so a token removed in memory but left on disk would be found.
        Assert.DoesNotContain(token, File.ReadAllText(Path.Combine(Folders.Data, "preferences.json")));

        using var withOldToken = Finish(HttpManager.Instance.HttpPost("/user/property", null,
            HttpParam.Get().SetHeader(HttpManager.user_token, token)));
        // Offline, the server never heard of the sign-out and still accepts the old token;
        // otherwise it answers 401.
        Assert.Equal(offline ? 200 : 401, withOldToken.Status);

        Server.Switches.SignIn(Ben, "Ben");
        Assert.True(Finish(Data.Login(Ben, AskForCode(Ben))).success);
        // After a restart the stored sign-in must be Ben's, with nothing of Ada's body, while the
        // volume setting belongs to the device and stays.
        Restart();
        LoadDemo();
        Assert.True(Finish(Data.Login()).success);
        Assert.Equal(("Ben", null, 3), (Data.userInfo!.name, Data.bodyParameter!.body, Prefs.Int("volume")));
    }

    [Fact]
    public void Drafts_leave_with_their_user_and_come_back_with_them()
    {
        var drafts = DraftDataManager.Instance;
        var photo = Folder["photo.jpg"];
        File.WriteAllText(photo, "pixels");
        SignIn();
        drafts.Init();
        Assert.True(drafts.SaveDraftData(photo, "", photo, 0, "Mine", "", false, "").success);

        Finish(Data.Logout());
        Assert.Empty(drafts.DraftDict);

        // Signing out empties the list in memory and keeps the stored drafts. Init after each
        // sign-in reads those of the current user: none for Ben, one for Ada.
        foreach (var (phone, count) in new[] { (Ben, 0), (Ada, 1) })
        {
            Assert.True(Finish(Data.Login(phone, AskForCode(phone))).success);
            drafts.Init();
            Assert.Equal(count, drafts.DraftDict.Count);
        }
    }

    [Theory]
    [InlineData("/user/")]
    [InlineData("/user/property")]
    [InlineData("/body/get")]
    public void A_load_that_was_cut_off_brings_nothing_back(string path)
    {
        StoreSignIn();
        var load = Hold(path, Data.Login, out var first);
        // Clearing the user cuts the load off and frees the loading state, so the sign-out can
        // start while the old request is still waiting.
        Data.ClearCurrentUserData();
        using var signOut = Hold("/logout", Data.Logout, out _);

        load.Dispose();

        Assert.False(Finish(first).success);
        Assert.Equal((null, null, 0), (Data.userInfo, Data.bodyParameter, Data.GetUserCoinsCount()));
        // The old load ends while the sign-out is held. It must not release a loading state that
        // now belongs to the later operation.
        Assert.True(Data.loading, "The sign-out is still running.");
    }

    [Fact]
    public void A_profile_change_reaches_every_view_unless_its_user_has_left()
    {
        // This is the shared record of the signed-in user, so a profile change has to reach its
        // subscribers, and exactly once.
        var shared = UserDataManager.Instance.GetData(SignIn())!;
        List<string?> told = [];
        shared.SubscribeChangeEvent(user => told.Add(user.intro));

        Finish(Introduce("Hello"));
        Assert.Equal(["Hello"], told);

        var waiting = Hold("/user/profile/update", () => Introduce("Late"), out var late);
        Data.ClearCurrentUserData();
        waiting.Dispose();
        // The server accepted the late change, so the call reports success, but its answer must
        // not bring the departed user back.
        Assert.Equal((true, null), (Finish(late).Ok, Data.userInfo));

        static Task<ResultWithCodeAndData<string>> Introduce(string intro) =>
            HttpManager.Instance.UpdateUserProfile(null, null, null, null, intro);
    }
}
