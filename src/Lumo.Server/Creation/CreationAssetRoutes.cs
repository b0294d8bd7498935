using Lumo.Server.Avatars;
using Lumo.Server.Catalogue;
using Lumo.Server.Http;

namespace Lumo.Server.Creation;

/// <summary>The lists of things to shoot with. They are free for everybody.</summary>
internal sealed class CreationAssetRoutes(Backend backend) : IArea
{
    /// <summary>The pickers give lower ids to their own entries, such as "None".</summary>
    const int FirstId = 10;

    readonly ILookup<string, CreationAsset> _lists = Read(backend.Catalogue);

    public void Map(RouteTable routes) => routes.Post("/list/panel/creation/AMD", List);

    public IEnumerable<CreationAsset> In(string list) => _lists[list];

    static ILookup<string, CreationAsset> Read(CatalogueFiles catalogue)
    {
        var assets = new SortedList<int, CreationAsset>();
        foreach (var file in catalogue.List("creation", "*.json"))
        {
            foreach (var asset in catalogue.Json<CreationAsset[]>(file))
            {
                if (asset.Id >= FirstId && assets.TryAdd(asset.Id, asset)) continue;
                throw CatalogueFiles.Broken(file, $"the id {asset.Id} is taken");
            }
        }

        return assets.Values.ToLookup(asset => asset.List);
    }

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
        backend.Picture(asset.Thumbnail), Rarity: 1, asset.LoadingType, (int)category, IsDefault: true)
    {
        AssetAuthor = asset.Author,
        Weight = asset.Weight,
    };
}
