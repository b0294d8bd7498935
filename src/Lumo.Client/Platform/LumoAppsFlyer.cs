namespace Lumo.NativeServices;

/// <summary>Hands events, the user's id and the channel to attribution, and derives its event for purchases.</summary>
public class LumoAppsFlyer : LumoAnalyticServiceProvider
{
    const string Dollars = "USD";

    /// <summary>A secret: it never goes to the log.</summary>
    readonly string _devKey = Settings.Get("analytics.devKey", "");

    internal LocalAttribution Sdk { get; } = new();

    public override Task<bool> Init()
    {
        Sdk.Debug = App.App.Instance.OrNull()?.mode != App.App.AppMode.Release;
        Sdk.Source = BuildInfo.GetChannel();
        DebugTool.D($"Attribution channel: {Sdk.Source}", colorCode: DebugTool.Type.Purple);
        Sdk.Start(_devKey);
        return Task.FromResult(true);
    }

    public override void LogEvent(string eventId, string key, EventValueDelegate value) => Log(eventId, (key, value));

    public override void LogEvent(
        string eventId, string key1, EventValueDelegate value1, string key2, EventValueDelegate value2) =>
        Log(eventId, (key1, value1), (key2, value2));

    public override void LogEvent(string eventId, string key1, EventValueDelegate value1,
        string key2, EventValueDelegate value2, string key3, EventValueDelegate value3) =>
        Log(eventId, (key1, value1), (key2, value2), (key3, value3));

    public override void LogEvent(string eventId, string key1, EventValueDelegate value1, string key2,
        EventValueDelegate value2, string key3, EventValueDelegate value3, string key4, EventValueDelegate value4) =>
        Log(eventId, (key1, value1), (key2, value2), (key3, value3), (key4, value4));

    public override void LogEvent(string eventId, Dictionary<string, string> dict)
    {
        Sdk.Send(eventId, dict);
        if (eventId != LumoAnalyticConsts.MONEY_DIAMOND_SUCCESS || dict.GetValueOrDefault("amount") is not { } items)
            return;

        foreach (var item in items.Split(','))
        {
            if (item.Split(':') is [Dollars, var amount, ..]) SendFinishPayEvent(Dollars, amount);
        }
    }

    public override void LogSignIn(string userId) => SetCustomerUserId(userId);

    public override void PauseLog() => Sdk.Stopped = true;

    public override void ResumeLog() => Sdk.Stopped = false;

    public void SetCustomerUserId(string userId) => Sdk.CustomerUserId = userId;

    public void SendFinishPayEvent(string currrency, string amount) => LogEvent("af_purchase", new()
    {
        ["af_currency"] = currrency,
        ["af_revenue"] = amount,
        ["af_quantity"] = "1",
        ["af_content_type"] = "",
    });

    public void Registration(string method) =>
        LogEvent("af_complete_registration", "af_registration_method", () => method);

    /// <summary>A value that fails, or a repeated key, ends the event's pairs but does not lose it.</summary>
    void Log(string eventId, params ReadOnlySpan<(string Key, EventValueDelegate Value)> pairs)
    {
        Dictionary<string, string> values = [];
        try
        {
            foreach (var (key, value) in pairs)
            {
                if (!string.IsNullOrEmpty(key)) values.Add(key, value());
            }
        }
        catch (Exception e)
        {
            EngineLog.Error("OnAppsFlyerEvent: " + e.Message);
        }

        LogEvent(eventId, values);
    }
}
