using Lumo.Server.Avatars;
using Lumo.Server.Catalogue;
using Lumo.Server.Http;

namespace Lumo.Server.Creation;

/// <summary>The music: in pages for the pickers, and by folder and id for the music box.</summary>
internal sealed class MusicRoutes(Backend backend) : IArea
{
    /// <summary>The client fills this list from its own machine.</summary>
    public const string LocalList = "musiclist_local";

    const int MusicAsset = 7;

    readonly OrderedDictionary<long, Track> _tracks =
        backend.Catalogue.Keyed("music.json", (Track track) => (long)track.Id);

    TabRoutes Tabs => backend.Area<TabRoutes>();

    public void Map(RouteTable routes)
    {
        routes.Post("/list/panel/creation/music", Page);
        routes.Get("/asset/music/type", IdsInFolder);
        routes.Get("/asset/music/ids", call => call.Ids("idList").ConvertAll(id => AsAsset(id, call.Language)));
    }

    public IEnumerable<Track> In(string list) => _tracks.Values.Where(track => track.List == list);

    List<object> Page(Call call) => Tabs.Showing(call.Text("listName")) is { } tab
        ? [.. call.PageOf(In(tab.List)).Select(track => AsRow(track, tab, call.Language))]
        : [];

    // The folders are the tabs, counted from 0.
    List<int> IdsInFolder(Call call)
    {
        var folder = Tabs.Of(Category.Music).ElementAtOrDefault(call.Number("dirNameType", 0, int.MaxValue));
        return folder == null ? [] : [.. In(folder.List).Select(track => track.Id)];
    }

    object AsRow(Track track, Tab tab, Language language) => new
    {
        track.Id,
        type = Wearable.BothBodies,
        assetType = MusicAsset,
        dirName = tab.Title[language],
        dirThumbnail = Cover(In(tab.List).First()),
        assetName = track.Name[language],
        assetAuthor = track.Author,
        iconAddress = Cover(track),
        assetAddress = Sound(track),
        assetTime = track.Time,
        createTime = AssetRow.Published,
        updateTime = AssetRow.Published,
    };

    // The music box finds its place by counting records, so an unknown id cannot just be left out.
    object AsAsset(long id, Language language)
    {
        var track = _tracks.GetValueOrDefault(id) ?? throw new Refusal("badValue");
        return new
        {
            track.Id,
            isDefault = true,
            genderFlag = Wearable.BothBodies,
            assetType = MusicAsset,
            assetName = track.Name[language],
            assetAuthor = track.Author,
            iconAddress = Cover(track),
            assetAddress = Sound(track),
            weight = track.Time,
            is_loop = true,
        };
    }

    string Cover(Track track) => backend.Address("assets", $"/music/{track.Asset}.jpg");

    string Sound(Track track) => backend.Address("assets", $"/music/{track.Asset}.ogg");
}
