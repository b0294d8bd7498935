namespace Lumo.Server.Http;

/// <summary>
/// What sign-in and the home screen ask by themselves: the matching gate, and lists in which this server has
/// nothing.
/// </summary>
internal sealed class HomeRoutes(Backend backend) : IArea
{
    const int NothingToClaim = 2;

    static readonly object[] None = [];

    public void Map(RouteTable routes)
    {
        routes.Get("/multiplayer/timestamp", _ => backend.Now);
        routes.Get("/multiplayer/open/list", _ => Windows());
        routes.Get("/multiplayer/open", _ => IsMatchingOpen());

        // An area that begins to fill one of these takes its line away.
        routes.Post("/mall/categories", _ => None);
        routes.Post("/mall/items", _ => None);
        routes.Post("/gacha/entrances", _ => None);
        routes.Post("/cash/product/list", _ => None);
        routes.Post("/cash/order/unread", _ => new { status = 0 });
        routes.Post("/mission/notification", _ => new
        {
            sumCount = 0,
            loginRewardCount = 0,
            dailyMissionCount = 0,
            inviteMissionCount = 0,
        });
        routes.Post("/mission/login/progress", call =>
            new { id = call.Me, userId = call.Me, loginRewardId = 0, availableStatus = NothingToClaim, status = 0 });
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
