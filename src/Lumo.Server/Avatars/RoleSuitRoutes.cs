using Lumo.Server.Catalogue;
using Lumo.Server.Http;

namespace Lumo.Server.Avatars;

/// <summary>The role suits, each as far as the asker has collected it and on the body that the asker wears.</summary>
internal sealed class RoleSuitRoutes : IArea
{
    const int ItemsTab = 0, TaleTab = 1;

    readonly Showcase _showcase;
    readonly Dictionary<string, AvatarText> _figures;

    public RoleSuitRoutes(Backend backend)
    {
        _showcase = backend.Showcase;
        _figures = _showcase.Suits.Values.SelectMany(suit => Enum.GetValues<BodyType>().Select(suit.Figure))
            .ToDictionary(name => name, backend.Wardrobe.Figure);
    }

    public void Map(RouteTable routes)
    {
        routes.Post("/body/suit/list/mall", call => Page(call, "lastVirtualId", leastPieces: 0));
        routes.Post("/body/suit/list/personal", call => Page(call, "lastId", leastPieces: 1));
        routes.Post("/body/suit/", Detail);
        routes.Post("/body/suit/get-body-config", Configuration);
        routes.Post("/body/suit/items", Items);
        routes.Post("/body/suit/tale", Tale);
        routes.Post("/body/suit/tale/content", ChapterText);
    }

    List<SuitRow> Page(Call call, string cursor, int leastPieces)
    {
        var (collector, after) = (_showcase.CollectorOf(call.Asker), call.Cursor(cursor) ?? 0);
        return
        [
            .. _showcase.Suits.Values.Where(suit => suit.Id > after).OrderBy(suit => suit.Id)
                .Select(suit => _showcase.Suit(suit, collector)).Where(row => row.Progress[0] >= leastPieces)
                .Take(call.PageSize()),
        ];
    }

    object Detail(Call call) => new
    {
        tabList = new[] { ItemsTab, TaleTab }.Select(tabId => new { tabId, noticeCount = 0 }),
        character = _showcase.Suit(Asked(call), _showcase.CollectorOf(call.Asker)),
    };

    object Configuration(Call call)
    {
        var (suit, collector) = (Asked(call), _showcase.CollectorOf(call.Asker));
        var row = _showcase.Suit(suit, collector);
        Refusal.Unless(row.Status == SuitRow.Complete, "suitOpen");
        return new { bodyConfig = _figures[suit.Figure(collector.Body)].Text, row.Thumbnail };
    }

    object Items(Call call)
    {
        var (suit, collector) = (Asked(call), _showcase.CollectorOf(call.Asker));
        var items = _showcase.Pieces(suit).Select(piece => _showcase.Item(piece, collector)).ToList();
        return new { commonItems = items[..suit.Common.Length], extraItems = items[suit.Common.Length..] };
    }

    object Tale(Call call)
    {
        var suit = Asked(call);
        var collected = Collected(suit, call);
        return suit.Tale.Select(chapter => new
        {
            chapter.Id,
            title = chapter.Title[call.Language],
            unlock = collected >= chapter.Items ? 1 : 0,
            unlockNum = chapter.Items,
            status = 1,
        });
    }

    string ChapterText(Call call)
    {
        var id = call.Id("taleId");
        var suit = _showcase.Suits.Values.FirstOrDefault(one => one.Tale.Any(chapter => chapter.Id == id))
            ?? throw new Refusal("badValue");
        var chapter = suit.Tale.First(one => one.Id == id);
        Refusal.Unless(Collected(suit, call) >= chapter.Items, "chapterClosed", chapter.Items);
        return chapter.Text[call.Language];
    }

    RoleSuit Asked(Call call) =>
        _showcase.Suits.GetValueOrDefault(call.Id("suitId")) ?? throw new Refusal("itemGone");

    int Collected(RoleSuit suit, Call call) =>
        Showcase.Progress(_showcase.Pieces(suit), _showcase.CollectorOf(call.Asker))[0];
}
