using Lumo.Server.Catalogue;
using Lumo.Server.Http;

namespace Lumo.Server.Creation;

/// <summary>
/// The tabs of the pickers. A picker names its category by a code that is the same in every language.
/// </summary>
internal sealed class TabRoutes(Backend backend) : IArea
{
    const string File = "tabs.txt";

    readonly List<Tab> _tabs = backend.Catalogue.Table(File, row => new Tab(row[0], row[1], new(row[2], row[3])));

    public void Map(RouteTable routes)
    {
        if (_tabs.Find(tab => !backend.Area<ActionRoutes>().In(tab.List).Any()) is { } empty)
        {
            throw CatalogueFiles.Broken(File, $"the list {empty.List} is empty");
        }

        routes.Post("/list/panel/creation/list/tabs", List);
    }

    object List(Call call)
    {
        var tabs = _tabs.FindAll(tab => tab.Category == call.Text("primaryCategory"));
        Refusal.Unless(tabs.Count > 0, "notOffered");
        return tabs.ConvertAll(tab => new
        {
            primaryCategory = tab.Category, secondaryCategory = tab.Title[call.Language], tab_icon = "",
            is_Active = false, listName = tab.List,
        });
    }

    sealed record Tab(string Category, string List, Bilingual Title);
}
