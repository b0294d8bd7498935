/*
 * Checks when the program demands an update, where the update button leads, and how often a return
 * to the program asks the server again. The test server announces versions through its
 * latest-version and min-version switches, and a return is played by pausing and resuming the
 * loop. Requests are counted per path and compared with the log, because without a window an
 * opened link leaves only a log line.
 */
using Lumo.App.Panel;
using Lumo.App.Update;
using Lumo.Server;
using Microsoft.AspNetCore.Http;

namespace Lumo.Client.Tests;

public class UpdateTests : AppTest
{
    const string Latest = "/version/app/latest", Time = "/meta/server/timestamp";
    /// <summary>
    /// The beginning of the log line that stands for an opened link.
    /// </summary>
    const string Opened = "Without a window nothing opens";

    public UpdateTests() => HaveAgreed();

    /// <summary>
    /// One above the build's own code, the smallest number that counts as newer.
    /// </summary>
    static string NextVersion => $"{BuildInfo.GetIntVersionCode() + 1}";

    [Fact]
    public void A_newer_version_ends_the_start_up_in_a_dialog_that_comes_back()
    {
        Server.Switches.Do("latest-version", NextVersion);
        StartApp();
        Dialog<PopupDialogUpdate>();
        Play("picture update\nkey back");
        PressUpdate();
        // The second press needs a second dialog, so this also proves that the dialog comes back
        // after the first.
        PressUpdate();
        Assert.Equal(2, Logged.Count(line => line.StartsWith(Opened) && line.Contains("/download")));
        Assert.Null(Panels.currentPanel);
        Assert.DoesNotContain("[ServiceCommon] INIT!", Logged);
    }

    [Fact]
    public void A_demand_in_any_reply_holds_its_callers_behind_one_dialog()
    {
        // Announcing the build's own version lets the start-up pass; the minimum is raised only
        // afterwards, so the demand first arrives with an ordinary reply.
        Server.Switches.Do("latest-version", $"{BuildInfo.GetIntVersionCode()}");
        StartSignedOut();
        Server.Switches.Do("min-version", NextVersion);
        Task[] calls = [HttpManager.Instance.GetServerTimeStamp(), HttpManager.Instance.GetServerTimeStamp()];
        Dialog<PopupDialogUpdate>();
        PressUpdate();
        // Both calls have to stay open even after the press, so that their callers don't go on
        // with a version that is refused.
        Assert.DoesNotContain(calls, call => call.IsCompleted);
        Assert.Single(Logged, "UpdateAndroidRelease...");
    }

    /// <summary>
    /// Only the right status, header and body together demand an update. The rows spoil one at a
    /// time: a 500, a header of 0, a body without a version, and a body that is not JSON.
    /// </summary>
    [Theory]
    [InlineData(500, "1", """{"version":9}""")]
    [InlineData(200, "0", """{"version":9}""")]
    [InlineData(200, "1", """{"code":"0"}""")]
    [InlineData(200, "1", "<html>")]
    public void Other_replies_demand_nothing(int status, string header, string body)
    {
        Server.Switches.Map("GET", "/probe", http =>
        {
            (http.Response.StatusCode, http.Response.Headers["lumo-app-update"]) = (status, header);
            return http.Response.WriteAsync(body);
        });
        using var call = new WebCall("GET", "https://api.lumo.test/probe");
        Finish(call.Send());
        Assert.Equal(status, call.Status);
        Assert.False(Finish(AppUpdater.ProcessUpdate(call)));
    }

    [Theory]
    [InlineData(0, true, "https://lumo.test/get", "none", false)]
    [InlineData(1, true, "https://lumo.test/get", "app.id", false)]
    [InlineData(1, false, "https://lumo.test/get", "app.id", true)]
    [InlineData(2, true, "https://lumo.test/get", null, true)]
    [InlineData(2, true, "mailto:somebody@lumo.test", null, false)]
    public void The_button_leads_to_the_store_or_a_web_page(
        int strategy, bool storeOpens, string link, string? asked, bool opens)
    {
        LoadDemo();
        string? storeId = null;
        // Records the question as a side effect: null means that the store was never asked, and
        // "none" that it was asked without an id. Strategy 1 with a store that fails to open
        // therefore gives app.id and then falls back to the link.
        AppStoreHelper.Store = (_, id) => (storeId = id ?? "none") != "" && storeOpens;
        _ = AppUpdater.UpdateAppVersion(
            new AppVersionInfo { updateStrategy = strategy, appId = "app.id", downloadLink = link });
        PressUpdate();
        Assert.Equal((asked, opens), (storeId, Logged.Any(line => line.StartsWith(Opened))));
    }

    [Fact]
    public void A_return_checks_the_version_only_after_two_minutes_and_once_but_always_the_time()
    {
        StartSignedOut();
        // Sets the last check back to just under two minutes, so this return asks for the time but
        // not for the version.
        Root.lastCheckedTime = (float)Clock.Real - 119.9f;
        Return();
        Until(() => Asked(Time) == 2);
        Assert.Equal(1, Asked(Latest));

        Root.lastCheckedTime = (float)Clock.Real - 120.1f;
        Return();
        Return();
        // Two quick returns make two time requests, 2 + 2 = 4, but share one version check, which
        // brings that count from 1 to 2.
        Until(() => Logged.Contains("Checking app version, result = 0") && Asked(Time) == 4);
        Return();
        Until(() => Asked(Time) == 5);
        Assert.Equal(2, Asked(Latest));

        Server.Switches.Do("latest-version", NextVersion);
        // The flag forces a check although the last one was only a moment ago.
        Root.needVersionCheckOnReturn = true;
        Return();
        Dialog<PopupDialogUpdate>();
    }

    [Fact]
    public void Returns_without_a_connection_show_one_box_together()
    {
        StartSignedOut();
        // Counts as a check made just now, so the returns below ask only for the time.
        Root.lastCheckedTime = (float)Clock.Real;
        Server.Switches.Add(new Rule(Time, Outcome.Fail));
        for (var asked = Asked(Time); asked < 4; asked++)
        {
            Return();
            // Waits until the request has reached the server, so that returns don't run together
            // and the loop ends after a known number of requests.
            Until(() => Asked(Time) > asked);
        }

        // An answer that came after the box was closed would open another.
        Play("wait 3");
        Confirm(Dialog<PopupDialogMessageBox>().contentText.Text);
        Advance(1);
        Assert.False(UIDialogManager.Instance.dialogPresent);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_failed_check_ends_with_its_box_or_with_that_of_another_download(bool otherBox)
    {
        StartSignedOut();
        if (otherBox) UIErrorManager.Instance.DownloadError("", null);
        Server.Switches.Add(new Rule(Latest, Outcome.Fail) { Times = 2 });
        // The third failure carries 503 to tell it from the two before it in the log, which shows
        // when the tries are used up.
        Server.Switches.Add(new Rule(Latest, Outcome.Fail, "503") { Times = 1 });
        Root.CheckVersions();
        Until(() => Logged.Any(line => line.Contains("503") && line.EndsWith(Latest)));
        Confirm(Dialog<PopupDialogMessageBox>().contentText.Text);
        Until(() => Logged.Contains("Checking app version, result = -1"));

        Root.CheckVersions();
        Until(() => Logged.Contains("Checking app version, result = 0"));
        // One request at the start, three that failed and one that succeeded make five.
        Assert.Equal(5, Asked(Latest));
    }

    static void Return()
    {
        Loop.SetPaused(true);
        Loop.SetPaused(false);
    }

    void StartSignedOut()
    {
        StartApp();
        Reach(ScreenName.LoginStartPanel);
    }

    void PressUpdate()
    {
        // Keeps hold of this one dialog and waits until it is gone, so a new dialog that opens in
        // its place is not taken for it.
        var dialog = Dialog<PopupDialogUpdate>();
        Play("tap PopupDialogUpdate/buttonOK");
        Until(() => dialog == null);
    }
}
