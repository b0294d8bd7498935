using Lumo.Server.Catalogue;
using Lumo.Server.Http;

namespace Lumo.Server.Avatars;

/// <summary>The role suits, each as far as the asker has collected it and on the body that the asker wears.</summary>
internal sealed class RoleSuitRoutes : IArea
{
    const int ItemsTab = 0, TaleTab = 1;

    readonly Backend _backend;
    readonly OrderedDictionary<long, RoleSuit> _suits;
    readonly Dictionary<string, Wearable> _pieces;
    readonly Dictionary<string, AvatarText> _figures;
    readonly ItemSentences _sentences;

    public RoleSuitRoutes(Backend backend)
    {
        var wardrobe = backend.Wardrobe;
        _backend = backend;
        _suits = backend.Catalogue.Keyed(RoleSuit.File, (RoleSuit suit) => (long)suit.Id);
        _pieces = _suits.Values.SelectMany(Lines).Distinct()
            .ToDictionary(line => line, line => wardrobe.Line(line, RoleSuit.File));
        _figures = _suits.Values.SelectMany(suit => Enum.GetValues<BodyType>().Select(suit.Figure))
            .ToDictionary(name => name, wardrobe.Figure);
        _sentences = new ItemSentences(backend.Catalogue, wardrobe, backend.Residents);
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
        var (collector, after) = (CollectorOf(call), call.Cursor(cursor) ?? 0);
        return
        [
            .. _suits.Values.Where(suit => suit.Id > after && Collected(suit, collector) >= leastPieces)
                .OrderBy(suit => suit.Id).Take(call.PageSize()).Select(suit => Describe(suit, collector)),
        ];
    }

    object Detail(Call call) => new
    {
        tabList = new[] { ItemsTab, TaleTab }.Select(tabId => new { tabId, noticeCount = 0 }),
        character = Describe(Asked(call), CollectorOf(call)),
    };

    object Configuration(Call call)
    {
        var (suit, collector) = (Asked(call), CollectorOf(call));
        Refusal.Unless(Collected(suit, collector) == Lines(suit).Count(), "suitOpen");
        return new { bodyConfig = _figures[suit.Figure(collector.Body)].Text, Describe(suit, collector).Thumbnail };
    }

    object Items(Call call)
    {
        var (suit, collector) = (Asked(call), CollectorOf(call));
        return new { commonItems = suit.Common.Select(Item), extraItems = suit.Extra.Select(Item) };

        object Item(string line)
        {
            var piece = _pieces[line];
            return new
            {
                piece.Id,
                displayName = piece.Name[collector.Language],
                categoryId = 0,
                thirdCategory = "",
                bodyType = piece.Fits(collector.Body),
                renderingStyle = 0,
                thumbnail = _backend.Picture(piece.Thumbnail(collector.Body)),
                piece.Rarity,
                description = _sentences.Of(piece, collector.Language),
                isOwn = collector.Owns(piece),
            };
        }
    }

    object Tale(Call call)
    {
        var suit = Asked(call);
        var collected = Collected(suit, CollectorOf(call));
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
        var suit = _suits.Values.FirstOrDefault(one => one.Tale.Any(chapter => chapter.Id == id))
            ?? throw new Refusal("badValue");
        var chapter = suit.Tale.First(one => one.Id == id);
        Refusal.Unless(Collected(suit, CollectorOf(call)) >= chapter.Items, "chapterClosed", chapter.Items);
        return chapter.Text[call.Language];
    }

    SuitRow Describe(RoleSuit suit, Collector collector)
    {
        var (collected, all, figure) = (Collected(suit, collector), Lines(suit).Count(), suit.Figure(collector.Body));
        var cover = _backend.Picture(figure + "_cover.jpg");
        return new(suit.Id, suit.Name[collector.Language], cover, suit.Rarity, (int)collector.Body, [collected, all],
            Status: collected == all ? 2 : Math.Min(collected, 1), _backend.Picture(figure + "_whole.jpg"),
            $"{suit.Id}", cover);
    }

    RoleSuit Asked(Call call) => _suits.GetValueOrDefault(call.Id("suitId")) ?? throw new Refusal("itemGone");

    int Collected(RoleSuit suit, Collector collector) => Lines(suit).Count(line => collector.Owns(_pieces[line]));

    Collector CollectorOf(Call call)
    {
        var body = _backend.Db.Read(sql =>
            sql.Number("SELECT body_type FROM body WHERE id = (SELECT current_body FROM account WHERE id = ?1)",
                call.Me));
        return new((BodyType)body, call.Language, _backend.Belongings.Usable(call.Me));
    }

    static IEnumerable<string> Lines(RoleSuit suit) => suit.Common.Concat(suit.Extra);

    sealed record Collector(BodyType Body, Language Language, Func<Wearable, bool> Owns);

    /// <param name="Status">0 nothing collected, 1 something, 2 all.</param>
    sealed record SuitRow(
        int Id, string DisplayName, string Cover, int Rarity, int BodyType, int[] Progress, int Status,
        string Thumbnail, string VirtualId, string Background);
}
