using Lumo.Server.Catalogue;
using Lumo.Server.Http;

namespace Lumo.Server.Avatars;

/// <summary>The editor's lists of hair, clothes and accessories: what is free and what the asker owns.</summary>
internal sealed class PartListRoutes(Backend backend) : IArea
{
    const int BothBodies = 3;
    const string Published = "2026-01-01 00:00:00";

    readonly ILookup<string, Wearable> _lists = backend.Wardrobe.Parts.ToLookup(part => part.List);

    public void Map(RouteTable routes) => routes.Post("/list/panel/avatar/AMD", List);

    object List(Call call)
    {
        var list = call.Text("listName");
        Refusal.Unless(list.Split('_')[0] is not ("patternlist" or "presetlist"), "notOffered");

        var asked = call.OptionalNumber("showAll", 0, 1) == 1 ? BothBodies : call.Number("bodyType", 0, BothBodies);
        var bodies = Enum.GetValues<BodyType>().Where(body => ((int)body & asked) != 0).ToList();
        var owned = backend.Db.Read(sql => Belongings.Of(sql, call.Me));
        return _lists[list]
            .Where(part => backend.Wardrobe.Owning(part) is var item && (item.IsFree || owned.Contains(item.Id)))
            .SelectMany(part => bodies.Take(part.IsPerBody ? bodies.Count : 1), (part, body) => Describe(part, body, call.Language))
            .Skip((call.PageNumber() - 1) * call.PageSize())
            .Take(call.PageSize())
            .ToList();
    }

    object Describe(Wearable part, BodyType body, Language language) => new
    {
        part.Id,
        displayName = part.Title[language],
        assetName = part.AssetName(body),
        bodyType = part.IsPerBody ? (int)body : BothBodies,
        renderingStyle = 0,
        thumbnail = backend.Address("img", $"/{part.AssetName(body)}_thumbnail.png"),
        assetAuthor = "",
        weight = "",
        part.Rarity,
        loadingType = part.List.Split('_')[1] switch { "hair" => 9, "clothes" => 10, _ => 11 },
        category = 0,
        isDefault = part.IsFree,
        status = 1,
        createTime = Published,
        updateTime = Published,
    };
}
