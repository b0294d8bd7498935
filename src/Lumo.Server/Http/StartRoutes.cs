using Lumo.Server.Storage;

namespace Lumo.Server.Http;

/// <summary>What a client asks before anybody is signed in: discovery, version, time, metadata, agreement.</summary>
internal sealed class StartRoutes(Backend backend) : IArea
{
    const int OpenDownloadLink = 2;

    static readonly string[] Entrances = ["cn-dev", "cn-test", "cn", "sea-dev", "sea-test", "sea"];

    int _emptyAgreements;

    ServerOptions Options => backend.Options;

    long ThisSecond => backend.Now - backend.Now % TimeSpan.MillisecondsPerSecond;

    public void Map(RouteTable routes)
    {
        foreach (var entrance in Entrances)
        {
            routes.Sites[entrance + ".entry"] = call => call.Path == "/server-info"
                ? call.SendJson(Discovery())
                : call.SendStatus(StatusCodes.Status404NotFound);
        }

        routes.Add(new("GET", "/endpoints", ReplyKind.Json, Access.Open),
            _ => new { world = backend.Server.Endpoints.World.Port, rooms = backend.Server.Endpoints.Rooms.Port });
        routes.Get("/version/app/latest", LatestVersion);
        routes.Get("/version/manifest", _ => backend.Content.ManifestVersion);
        routes.Get("/meta/server/timestamp", _ => backend.Now);
        routes.Get("/meta/info", _ => Metadata());
        routes.Post("/login/agreement", Agreement);
        MapActions(routes);
    }

    void MapActions(RouteTable routes)
    {
        routes.Actions["latest-version"] = value => Options.LatestVersion = int.Parse(value);
        routes.Actions["min-version"] = value => Options.MinClientVersion = int.Parse(value);
        routes.Actions["block-chip"] = value =>
            Options.BlockedChips = value.Split(',', StringSplitOptions.RemoveEmptyEntries);
        routes.Actions["agreement-empty-once"] = _ => _emptyAgreements = 1;
        routes.Actions["content-stamp"] = value =>
            backend.Content.ForcedStamp = value == "" ? ThisSecond : long.Parse(value);
        routes.Actions["clock"] = seconds =>
            backend.Server.Switches.ClockOffset = TimeSpan.FromSeconds(int.Parse(seconds));
    }

    public object LatestVersion(Call call)
    {
        var version = Math.Max(Options.LatestVersion, Options.MinClientVersion);
        if (version == 0 && Options.BlockedChips.Length == 0) call.SetHeader("lumo-code", "B0101");

        return new
        {
            version,
            displayVersion = version.ToString(),
            content = call.Say("newVersion"),
            cover = "",
            publishTime = backend.TimeText(backend.Now),
            downloadLink = backend.Address("www", "/download"),
            updateStrategy = OpenDownloadLink,
            appId = "",
            chipBlockList = Options.BlockedChips,
        };
    }

    string Agreement(Call call) =>
        Interlocked.Exchange(ref _emptyAgreements, 0) > 0 ? "" : backend.Announcements.Agreement[call.Language];

    object Discovery() => new
    {
        serverUrl = backend.Address("api"),
        assetUrl = backend.Address("assets"),
        connectionUrl = $"tcp://{backend.Host("world")}:{backend.Server.Endpoints.World.Port}",
        photonUrl = backend.Host("rooms"),
        outsideUrl = backend.Address("www"),
    };

    object Metadata() => new
    {
        ossEndPoint = backend.Address("store"),
        imageBucket = Bucket.Images.Name,
        videoBucket = Bucket.Videos.Name,
        assetBucket = "lumo-asset-001",
        imageCdn = backend.Host(Bucket.Images.Site),
        videoCdn = backend.Host(Bucket.Videos.Site),
        assetCdn = backend.Host("assets"),
    };
}
