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

    /// <summary>With "showAll" what is made for the other body follows each thing; it can be worn, too.</summary>
    List<AssetRow> List(Call call)
    {
        var isMale = call.Number("bodyType", 0, Wearable.BothBodies) == (int)BodyType.Male;
        var (own, other) = isMale ? (BodyType.Male, BodyType.Female) : (BodyType.Female, BodyType.Male);
        BodyType[] bodies = call.OptionalNumber("showAll", 0, 1) == 1 ? [own, other] : [own];
        var offers =
            from item in backend.Wardrobe.Lists[call.Text("listName")].Where(backend.Belongings.Usable(call.Me))
            from body in bodies.DistinctBy(item.Asset)
            where item.IsOffered(body)
            select (item, body);
        return
        [
            .. call.PageOf(offers).Select(offer => backend.Showcase.Asset(offer.item, offer.body, call.Language)),
        ];
    }
}
