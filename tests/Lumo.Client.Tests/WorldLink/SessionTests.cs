/*
 * Follows a world session from sign-in to sign-out: connecting, heartbeats, lost links, retries
 * and a sign-in on another device. Most tests join or log in, disturb the server or the link, move
 * time on and then count what the server heard. NextAttempt gives the seconds until the client
 * tries again, and FinishAttempt sees that attempt through. Heard counts from the start of the
 * test, so expected numbers are running totals.
 */
using Com.Orvin.Protobuf.Common;
using Lumo.App;
using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.AssetBundles;
using Lumo.Server;

namespace Lumo.Client.Tests;

public class SessionTests : WorldConnectionTest
{
    [Fact]
    public void The_account_connects_at_sign_in_and_disconnects_for_good_at_sign_out()
    {
        Assert.True(Finish(DataManager.Instance.Login()).success);
        Settle(() => Network.isLogin);
        Server.Switches.Do("toast", "Back in five minutes");
        Settle(() => Toast == "Back in five minutes");

        Assert.Equal(Token, LoginReq.Parser.ParseFrom(Assert.Single(Heard(LumoMsgType.LoginReq)).Payload).Token);
        Assert.DoesNotContain(Logged, line => line.Contains(Token));

        // Leaves a request open across the sign-out. The 16 seconds below outlast its timeout of
        // 15, and still no message box may appear.
        Server.Switches.Add(new("GET_MAP_INFO_REQ", Outcome.Hold));
        Network.GetMapInfo(new()).Forget();
        Advance(0.2);
        Finish(DataManager.Instance.Logout());
        // A reconnection asked for after the sign-out must not bring the socket back.
        Network.ReConnected();
        Advance(16);

        Assert.Null(Network.SocketPlayer);
        Assert.Equal("C_001", Settle(Network.SendRequest<ExitWorldModule>()).code);
        Assert.Null(Shown<PopupDialogMessageBox>().OrNull());
    }

    [Fact]
    public void A_sign_in_after_a_sign_out_keeps_trying_when_its_first_connect_fails()
    {
        Network.DisConnectedServer();
        HostTable.MapSocket("world.lumo.test", new(System.Net.IPAddress.Loopback, port: 1));

        Settle(DataManager.Instance.Login());
        // The host may point to the real server again only after the first connect has failed;
        // otherwise there would be no retry to measure.
        Settle(() => Logged.Any(line => line.Contains("socket connect faild")));
        HostTable.MapSocket("world.lumo.test", Server.Endpoints.World);

        Assert.Equal(1, NextAttempt(), 0.05);
        FinishAttempt();
    }

    [Fact]
    public void A_disconnect_during_the_connect_leaves_nothing_running()
    {
        // Two connects are under way when the disconnect comes, and both have to end with false.
        // The 45 seconds leave room for heartbeats at 20 second intervals, if any were still
        // running.
        var (first, second) = (Network.ConnectSocket(), Network.ConnectSocket());
        Network.DisConnectedServer();
        Network.ReConnected();
        Advance(45);

        Assert.Equal((false, false), (Settle(first), Settle(second)));
        Assert.Null(Network.SocketPlayer);
        Assert.Empty(Heard(LumoMsgType.HeartBeatReq));
    }

    [Theory]
    [InlineData("push")]
    [InlineData("socket")]
    [InlineData("http")]
    public void Signing_in_elsewhere_signs_out_here_and_says_so_once(string noticedBy)
    {
        // Just the push case is connected before the other device signs in. The socket case
        // connects afterwards, and the http case never opens a socket here.
        if (noticedBy == "push") Join();
        using var elsewhere =
            Settle(ScriptedClient.JoinAsync(Server.Endpoints.World, Server.Switches.SignIn(Phone).Token));
        if (noticedBy == "socket") Network.ConnectAndLogin();
        if (noticedBy == "http")
        {
            // Three requests meet the refusal together, yet one box may come of it.
            Settle(Task.WhenAll(Enumerable.Range(0, 3).Select(_ => HttpManager.Instance.GetUserItems())));
        }

        Settle(() => Shown<PopupDialogMessageBox>() != null);
        var box = Shown<PopupDialogMessageBox>();
        // A repeated report must leave the open box in place, which the Same check below confirms.
        Network.OnOtherDeviceLogin();
        Advance(12);

        Assert.False(Prefs.Has(LocalDataStore.UserTokenKey));
        Assert.False(Network.IsSocketConnected);
        // One login is the other device's; the second, absent in the http case, is ours.
        Assert.Equal(noticedBy == "http" ? 1 : 2, Heard(LumoMsgType.LoginReq).Length);
        Assert.Equal("0", Settle(elsewhere.BeatAsync()).Resp.Code);
        Assert.Same(box, Dialogs.curDialog);

        Answer("text \"OK\"");

        Assert.False(Dialogs.dialogPresent);
        Assert.Equal(ScreenName.LoginStartPanel, UIPanelManager.Instance.GetCurrentPanelName());
    }

    [Fact]
    public void A_healthy_server_hears_a_beat_every_20_seconds_also_after_a_restart_of_the_heartbeat()
    {
        Server.Switches.Map(LumoMsgType.HeartBeatReq,
            _ => new HeartBeatResp { EnableLastModified = true, LastCheckedTime = 1_700_000_000_000 });
        Join();
        Advance(3);
        Network.StopHeartBeat();
        Network.StartHeartBeat();
        // A second start must not add a second rhythm. Beats near 10, 30 and 50 seconds after the
        // restart give the totals 1, 1, 2, 2, 3, 3; the extra 0.05 steps past each due time.
        Network.StartHeartBeat();

        var beats = Enumerable.Range(0, 6).Select(_ => BeatsAfter(10.05)).ToList();

        Assert.Equal([1, 1, 2, 2, 3, 3], beats);
        Assert.True(AssetManager.Instance.alwaysCheck);
        // 1,700,000,000,000 milliseconds after the start of 1970 fall in November 2023.
        Assert.Equal(2023, AssetManager.Instance.lastCheckTime.Year);
        var beat = HeartBeatReq.Parser.ParseFrom(Heard(LumoMsgType.HeartBeatReq)[0].Payload);
        Assert.Equal(
            (BuildInfo.GetIntVersionCode(), (int)BuildInfo.GetAppChannelCode()), (beat.AppVersion, beat.AppChannel));
    }

    /// <summary>
    /// Held beats and code 800 are tried three times before the login is lost at 40 seconds, faster
    /// than the healthy rhythm, which has two beats by then. Code 904 ends it with the first beat
    /// at 10 seconds.
    /// </summary>
    [Theory]
    [InlineData(Outcome.Hold, "", 40, 3)]
    [InlineData(Outcome.Code, "800", 40, 3)]
    [InlineData(Outcome.Code, "904", 10, 1)]
    public void Beats_without_success_end_in_a_reconnection(Outcome outcome, string code, int seconds, int beats)
    {
        Server.Switches.Add(new Rule("HEART_BEAT_REQ", outcome, code));
        Join();

        // For 40 seconds this runs three times, to 30.06; 9.8 more stay just short of the limit
        // and 0.3 cross it. For 10 seconds it does not run.
        for (var passed = 10; passed < seconds; passed += 10) BeatsAfter(10.02);
        Advance(9.8);
        Assert.True(Network.isLogin);
        Advance(0.3);
        Settle(() => !Network.isLogin);

        Assert.Equal(beats, Heard(LumoMsgType.HeartBeatReq).Length);
        NextAttempt();
        FinishAttempt();
    }

    [Fact]
    public void A_server_that_hangs_up_is_missed_before_the_next_beat_is_due()
    {
        Join();
        var link = Network.SocketPlayer!.Socket!;
        Server.Switches.Do("drop-socket");
        Settle(() => link.HungUp.IsCancellationRequested);

        Assert.InRange(NextAttempt(), 0, 6);
        FinishAttempt();
    }

    [Fact]
    public void Quitting_closes_the_connection()
    {
        Join();
        // Taken before quitting, so that the check does not depend on SocketPlayer afterwards.
        var connection = Network.SocketPlayer!.Socket!;

        Loop.Quit();

        Assert.False(connection.IsConnected);
    }

    [Fact]
    public void An_idle_connection_costs_no_memory()
    {
        Join();
        // Measures again until one whole span allocates nothing, so one-off allocations at the
        // start do not fail the test.
        Until(() => AllocatedOver(120) == 0);
    }

    /// <summary>
    /// Gives the total so far, not the beats of this span. The round trip comes before the count so
    /// that a beat just sent has arrived.
    /// </summary>
    int BeatsAfter(double seconds)
    {
        Advance(seconds);
        RoundTrip();
        return Heard(LumoMsgType.HeartBeatReq).Length;
    }
}
