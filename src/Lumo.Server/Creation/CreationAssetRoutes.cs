using Lumo.Server.Avatars;
using Lumo.Server.Catalogue;
using Lumo.Server.Http;

namespace Lumo.Server.Creation;

/// <summary>The lists of things to shoot with. They are free for everybody.</summary>
internal sealed class CreationAssetRoutes(Backend backend) : IArea
{
    readonly ILookup<string, CreationAsset> _lists = backend.Catalogue
        .Keyed("creation-assets.json", (CreationAsset asset) => asset.Id).Values
        .OrderBy(asset => asset.Id).ToLookup(asset => asset.List);

    public void Map(RouteTable routes) => routes.Post("/list/panel/creation/AMD", List);

    public IEnumerable<CreationAsset> In(string list) => _lists[list];

    // By cursor: the pickers ask for 20 first and for 25 afterwards, so page numbers would skip five.
    List<AssetRow> List(Call call)
    {
        if (backend.Area<TabRoutes>().Showing(call.Text("listName")) is not { } tab) return [];

        var after = call.After();
        var page = In(tab.List).Where(asset => asset.Id > after).Take(call.PageSize());
        return [.. page.Select(asset => Describe(asset, tab.Category, call.Language))];
    }

    AssetRow Describe(CreationAsset asset, Category category, Language language) => new(
        asset.Id, asset.Name[language], asset.Asset, Wearable.BothBodies,
        backend.Picture(asset.Asset + "_thumbnail.jpg"), Rarity: 1, asset.LoadingType, (int)category, IsDefault: true)
    {
        AssetAuthor = asset.Author,
    };
}
