using Lumo.Server.Catalogue;
using Lumo.Server.Http;

namespace Lumo.Server.Creation;

/// <summary>A tab of a picker, and the list that fills it.</summary>
internal sealed record Tab(Category Category, string List, Bilingual Title);

/// <summary>The tabs of the pickers.</summary>
internal sealed class TabRoutes(Backend backend) : IArea
{
    const string File = "tabs.txt";

    readonly List<Tab> _tabs =
        backend.Catalogue.Table(File, row => new Tab(Enum.Parse<Category>(row[0]), row[1], new(row[2], row[3])));

    readonly Dictionary<string, Category> _byWord = backend.Catalogue
        .Table("categories.txt", row => (Code: Enum.Parse<Category>(row[0]), Words: row.Fields))
        .SelectMany(row => row.Words, (row, word) => (word, row.Code)).ToDictionary(StringComparer.OrdinalIgnoreCase);

    public void Map(RouteTable routes)
    {
        if (_tabs.Find(tab => !IsFilled(tab)) is { } empty)
        {
            throw CatalogueFiles.Broken(File, $"the list {empty.List} is empty");
        }

        routes.Post("/list/panel/creation/list/tabs", List);
    }

    public List<Tab> Of(Category category) => _tabs.FindAll(tab => tab.Category == category);

    public Tab? Showing(string list) => _tabs.Find(tab => tab.List == list);

    bool IsFilled(Tab tab) => tab.Category switch
    {
        Category.Motions or Category.Interactions => backend.Area<ActionRoutes>().In(tab.List).Any(),
        Category.Music => tab.List == MusicRoutes.LocalList || backend.Area<MusicRoutes>().In(tab.List).Any(),
        _ => backend.Area<CreationAssetRoutes>().In(tab.List).Any(),
    };

    object List(Call call)
    {
        Refusal.Unless(_byWord.TryGetValue(call.Text("primaryCategory"), out var category));
        return Of(category).ConvertAll(tab => new
        {
            primaryCategory = call.Text("primaryCategory"),
            secondaryCategory = tab.Title[call.Language],
            tab_icon = backend.Picture(tab.List + "_icon.png"),
            is_Active = false,
            listName = tab.List,
        });
    }
}
