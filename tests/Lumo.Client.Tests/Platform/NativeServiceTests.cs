/*
 * Checks how the services pick and use their providers, and what they do when none works. Each
 * test puts provider types into NativeProviders.Kinds before it starts a service. The test names
 * types and never holds the instances, so the fake providers report through the static Calls list.
 */
using Lumo.NativeServices;

namespace Lumo.Client.Tests;

public class NativeServiceTests : ClientTest
{
    static readonly List<string> Calls = [];

    /// <summary>
    /// Calls is static and outlives a test, while xUnit builds the class anew for each one, so it
    /// is emptied here.
    /// </summary>
    public NativeServiceTests() => Calls.Clear();

    [Fact]
    public void Services_without_a_working_provider_are_logged_in_their_order_and_answer_neutrally()
    {
        NativeProviders.Kinds = [typeof(BrokenPush)];
        Finish(ServiceCommon.Instance.InitServices());

        ExpectLogged("broken on purpose");
        string[] services = ["Analytic", "Push", "Share", "SignIn", "AntiAddiction"];
        // Push fails by throwing and the other four have no provider, yet all five log the same
        // line, in the order of the array.
        Assert.Equal(
            services.Select(service => $"[ServiceCommon] Lumo{service}Service init failed"),
            Logged.Where(line => line.Contains(" init ", StringComparison.Ordinal)));
        var sharing = LumoShareService.Instance.ShareWithMethod("mail", "", "", "", "");
        Assert.Equal(LumoShareResultValue.Unknown, Finish(sharing));
    }

    [Fact]
    public void The_analytics_provider_hears_of_payments_and_pauses_once_it_is_started()
    {
        NativeProviders.Kinds = [typeof(Analytics), typeof(BrokenPush)];
        // Sent before Init, so it reaches no provider and must be missing from Calls.
        ServiceCommon.Instance.SendFinishPayEvent("7", "early", "gems", 1);
        Assert.False(Finish(LumoAnalyticService.Instance.Init()));

        // The largest uint shows that the amount isn't squeezed into a signed number on its way.
        ServiceCommon.Instance.SendStartPayEvent("7", "o1", "gems", uint.MaxValue);
        Loop.SetPaused(true);
        Loop.SetPaused(false);
        Assert.Equal(["__submit_payment userid=7 orderid=o1 item=gems amount=4294967295", "pause", "resume"], Calls);
    }

    [Fact]
    public void Play_time_is_limited_by_the_provider_of_the_builds_channel()
    {
        // OwnLimit carries the build's channel and its Init gives true. ForeignLimit carries
        // another one and is destroyed instead of used.
        NativeProviders.Kinds = [typeof(ForeignLimit), typeof(OwnLimit)];
        Assert.True(Finish(LumoAntiAddictionService.Instance.Init()));
        Assert.Equal(["destroyed"], Calls);
    }

    sealed class BrokenPush : LumoPushServiceProvider
    {
        public override Task<bool> Init() => throw new InvalidOperationException("broken on purpose");
    }

    sealed class Analytics : LumoAnalyticServiceProvider
    {
        /// <summary>
        /// Nothing computes the values beforehand: they are delegates, called here when the event
        /// arrives.
        /// </summary>
        public override void LogEvent(
            string eventId, string key1, EventValueDelegate value1, string key2, EventValueDelegate value2,
            string key3, EventValueDelegate value3, string key4, EventValueDelegate value4) =>
            Calls.Add($"{eventId} {key1}={value1()} {key2}={value2()} {key3}={value3()} {key4}={value4()}");

        public override void PauseLog() => Calls.Add("pause");

        public override void ResumeLog() => Calls.Add("resume");
    }

    sealed class ForeignLimit : LumoAntiAddictionServiceProvider
    {
        public ForeignLimit() => channelCode = ChannelCode.Itch;

        public override void Destory() => Calls.Add("destroyed");
    }

    sealed class OwnLimit : LumoAntiAddictionServiceProvider
    {
        public OwnLimit() => channelCode = BuildInfo.GetAppChannelCode();

        public override Task<bool> Init() => Task.FromResult(true);
    }
}
