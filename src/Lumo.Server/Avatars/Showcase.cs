using Lumo.Server.Catalogue;
using Lumo.Server.Data;
using Lumo.Server.People;

namespace Lumo.Server.Avatars;

/// <summary>Describes parts, patterns and role suits to somebody who collects them.</summary>
internal sealed class Showcase
{
    readonly Backend _backend;
    readonly Dictionary<int, Wearable[]> _pieces;
    readonly ItemSentences _sentences;

    public Showcase(Backend backend)
    {
        _backend = backend;
        Suits = backend.Catalogue.Keyed(RoleSuit.File, (RoleSuit suit) => (long)suit.Id);
        _pieces = Suits.Values.ToDictionary(suit => suit.Id, suit =>
            Array.ConvertAll([.. suit.Common, .. suit.Extra], line => backend.Wardrobe.Line(line, RoleSuit.File)));
        _sentences = new ItemSentences(backend.Catalogue, backend.Wardrobe, backend.Residents);
    }

    public OrderedDictionary<long, RoleSuit> Suits { get; }

    public Collector CollectorOf(Sql sql, Asker asker)
    {
        var body = sql.Number("SELECT body_type FROM body WHERE id = (SELECT current_body FROM account WHERE id = ?1)",
            asker.Id);
        return new((BodyType)body, asker.Language, _backend.Wardrobe, Belongings.Of(sql, asker.Id));
    }

    public Collector CollectorOf(Asker asker) => _backend.Db.Read(sql => CollectorOf(sql, asker));

    public IReadOnlyList<Wearable> Pieces(RoleSuit suit) => _pieces[suit.Id];

    /// <summary>None for a part that belongs to no suit.</summary>
    public RoleSuit? SuitWith(Wearable piece) =>
        Suits.Values.FirstOrDefault(suit => _pieces[suit.Id].Contains(piece));

    /// <summary>When the account got the last piece of its first complete suit; none before.</summary>
    public long? FirstCompletion(Sql sql, long account)
    {
        var owned = sql.Rows("SELECT item, at FROM owned_asset WHERE account = ?1",
            row => KeyValuePair.Create(row.GetInt32(0), row.GetInt64(1)), account).ToDictionary();
        return _pieces.Values.Where(pieces => pieces.All(piece => piece.Free || owned.ContainsKey(Owning(piece))))
            .Min(pieces => (long?)pieces.Max(piece => owned.GetValueOrDefault(Owning(piece))));

        int Owning(Wearable piece) => _backend.Wardrobe.Owning(piece).Id;
    }

    public AssetRow Asset(Wearable item, BodyType body, Language language) => new(
        item.Id, item.Name[language], item.Asset(body), item.Fits(body), _backend.Picture(item.Thumbnail(body)),
        item.Rarity, item.LoadingType, Category: 0, item.Free);

    public ItemRow Item(Wearable item, Collector collector) => new(
        item.Id, item.Name[collector.Language], _backend.Mall.KindOf(item)[collector.Language],
        item.Fits(collector.Body), _backend.Picture(item.Thumbnail(collector.Body)), item.Rarity,
        _sentences.Of(item, collector.Language), collector.Owns(item));

    public SuitRow Suit(RoleSuit suit, Collector collector)
    {
        var figure = suit.Figure(collector.Body);
        return new(suit.Id, suit.Name[collector.Language], suit.Rarity, (int)collector.Body,
            Progress(Pieces(suit), collector), _backend.Picture(figure + "_cover.jpg"),
            _backend.Picture(figure + "_whole.jpg"));
    }

    public static int[] Progress(IReadOnlyCollection<Wearable> pieces, Collector collector) =>
        [pieces.Count(collector.Owns), pieces.Count];
}
