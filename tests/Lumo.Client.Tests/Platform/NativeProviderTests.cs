/*
 * Runs the analytics, push and sign-in providers against plug-ins made up by the tests. Add
 * registers a factory under a provider's plug-in class name, and the PlugIn it builds passes the
 * provider's calls to a delegate that plays the native side. A plug-in has to be added before the
 * service's Init, which is where the service finds it. Finish and Advance then bring the pending
 * tasks to their results.
 */
using Lumo.App.Panel;
using Lumo.NativeServices;

namespace Lumo.Client.Tests;

public class NativeProviderTests : ClientTest
{
    [Fact]
    public void Events_reach_the_service_unless_the_program_is_paused()
    {
        Settings.Set("analytics.devKey", "the-secret-key");
        var (analytics, sent) = (new LumoAppsFlyer(), new List<(string Name, Dictionary<string, string> Values)>());
        analytics.Sdk.Sent += (name, values) => sent.Add((name, values));
        Assert.True(Finish(analytics.Init()));
        analytics.LogSignIn("7");
        analytics.LogEvent("skips", "", () => throw new InvalidOperationException(), "b", () => "2");
        // A repeated key ends the collecting: a=1 is kept, while a=2 and also c=3 are lost, which
        // is why Single can be used on the values below.
        analytics.LogEvent("repeats", "a", () => "1", "a", () => "2", "c", () => "3");
        ExpectLogged("OnAppsFlyerEvent: ");
        analytics.PauseLog();
        analytics.LogEvent("paused", []);
        analytics.ResumeLog();
        // Only an amount that pairs USD with a price adds an af_purchase event. This one gives
        // none, the next gives one with af_revenue 0.99, so the purchase is the fifth event,
        // sent[4].
        analytics.LogEvent("diamond_purchasing", "amount", () => "a:10,USD,CNY:6.00");
        analytics.LogEvent("diamond_purchasing", "amount", () => "a:10,USD:0.99");

        Assert.Equal(["skips", "repeats", "diamond_purchasing", "diamond_purchasing", "af_purchase"],
            sent.Select(one => one.Name));
        Assert.Equal([new("b", "2"), new("a", "1")], sent.Take(2).Select(one => one.Values.Single()));
        Assert.Equal(("0.99", "7"), (sent[4].Values["af_revenue"], analytics.Sdk.CustomerUserId));
        Assert.DoesNotContain(Logged, text => text.Contains("the-secret-key"));
    }

    /// <summary>
    /// The 50th poll is the last that counts. Ready at the 51st is too late, so Init gives false
    /// and the device token stays empty.
    /// </summary>
    [Theory]
    [InlineData(50, "token")]
    [InlineData(51, "")]
    public void The_push_plug_in_has_five_seconds_to_get_ready(int readyAtPoll, string token)
    {
        var polls = 0;
        Add(LumoFirebasePushServiceProvider.PlugInClass,
            (method, _) => method == "getInitialized" ? ++polls >= readyAtPoll : "token");
        var start = LumoPushService.Instance.Init();
        // Seven seconds go past the limit, so both rows are decided by now.
        Advance(7);
        Assert.Equal(token != "", Finish(start));
        Assert.Equal(token, LumoPushService.Instance.GetDeviceToken());
    }

    [Fact]
    public void A_sign_in_waits_for_its_answer_from_any_thread()
    {
        var service = LumoSignInService.Instance;
        Assert.False(Finish(service.Init()));
        Assert.Null(Finish(service.SignInWithMethod("apple")));

        SignInCallback? answer = null;
        // The callback handed over with init is kept so that the test can answer later. Other
        // calls get the list of methods, whose empty entry must survive the splitting.
        Add(LumoFirebaseSignInServiceProvider.PlugInClass,
            (method, arguments) => method == "init" ? answer = (SignInCallback)arguments[0]! : "GOOGLE,,apple");
        Assert.True(Finish(service.Init()));
        Assert.Equal(["GOOGLE", "", "apple"], service.GetSignInMethods()!);

        foreach (var outcome in new[] { LumoSignInResultValue.Success, LumoSignInResultValue.Failed })
        {
            var signIn = service.SignInWithMethod("apple");
            Advance(1);
            Assert.False(signIn.IsCompleted);
            // The answer comes from a pool thread, and the waiting sign-in must still complete. A
            // failed outcome carries its id and token through as well.
            Finish(Task.Run(() => answer!(outcome == LumoSignInResultValue.Success, "apple", "id", "secret")));
            var result = Finish(signIn)!;
            Assert.Equal((outcome, "id", "secret"), (result.result, result.uniqueId, result.token));
        }
    }

    [Fact]
    public void Only_the_providers_on_offer_get_a_button()
    {
        LoadDemo();
        Add(LumoFirebaseSignInServiceProvider.PlugInClass, (_, _) => "GOOGLE,other,apple");
        Finish(LumoSignInService.Instance.Init());
        var panel = Show("UIPanels/LoginPhonePanel").Get<LoginPhonePanel>()!;
        panel.GetOverseaLoginWays();
        Assert.True(panel.Apple.Object.Active && panel.Google.Object.Active && !panel.Facebook.Object.Active);
    }

    static void Add(string name, Func<string, object?[], object?> call) => PlugIns.Add(name, () => new PlugIn(call));

    sealed class PlugIn(Func<string, object?[], object?> call) : IPlugIn
    {
        /// <summary>
        /// Answers getInstance with itself, so later calls on the instance reach the same delegate.
        /// </summary>
        public object? Call(string method, params object?[] arguments) =>
            method == "getInstance" ? this : call(method, arguments);

        public object? Value(string field) => null;
    }
}
