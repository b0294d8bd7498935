using Lumo.Server.Catalogue;
using Lumo.Server.Http;

namespace Lumo.Server.Avatars;

/// <summary>
/// The editor's lists: colours, and the parts, patterns and presets that are free or the asker's own.
/// </summary>
internal sealed class PartListRoutes(Backend backend) : IArea
{
    const string GeneralPalette = "";

    readonly Dictionary<string, string[]> _palettes =
        new(backend.Catalogue.Json<Dictionary<string, string[]>>("colours.json"), StringComparer.OrdinalIgnoreCase);

    public void Map(RouteTable routes)
    {
        routes.Post("/list/panel/avatar/AMD", List);
        routes.Post("/list/panel/color", call =>
            (_palettes.GetValueOrDefault(call.Text("listName")) ?? _palettes[GeneralPalette])
                .Select(color => new { color }));
    }

    // Everything is made for both bodies, so "showAll" has nothing to add: the other body's copy would only fit worse.
    List<AssetRow> List(Call call)
    {
        var isMale = call.Number("bodyType", 0, Wearable.BothBodies) == (int)BodyType.Male;
        var body = isMale ? BodyType.Male : BodyType.Female;
        var usable = backend.Wardrobe.Lists[call.Text("listName")].Where(backend.Belongings.Usable(call.Me));
        return
        [
            .. call.PageOf(usable).Select(item => backend.Showcase.Asset(item, body, call.Language)),
        ];
    }
}
