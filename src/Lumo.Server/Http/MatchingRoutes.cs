namespace Lumo.Server.Http;

/// <summary>The matching gate: when people can be matched, and what the time is.</summary>
internal sealed class MatchingRoutes(Backend backend) : IArea
{
    public void Map(RouteTable routes)
    {
        routes.Get("/multiplayer/timestamp", _ => backend.Now);
        routes.Get("/multiplayer/open/list", _ => Windows());
        routes.Get("/multiplayer/open", _ => IsMatchingOpen());
    }

    IEnumerable<Window> Windows() => backend.Options.MatchingOpen
        .Select(window => window.Split('-')).Select(times => new Window(times[0], times[1]));

    bool IsMatchingOpen()
    {
        var now = backend.LocalTime.ToString("HH:mm:ss");
        return Windows().Any(window => window.Holds(now));
    }

    sealed record Window(string StartTime, string EndTime)
    {
        public bool Holds(string time) =>
            string.CompareOrdinal(StartTime, time) <= 0 && string.CompareOrdinal(time, EndTime) <= 0;
    }
}
