using Lumo.Server.Avatars;

namespace Lumo.Server.Catalogue;

/// <summary>What the mall sells, and the tree of groups in which it stands.</summary>
internal sealed class Mall
{
    const string File = "shop.json";

    readonly OrderedDictionary<int, Goods> _byId = [];

    public Mall(CatalogueFiles files, Wardrobe wardrobe, ResidentList residents)
    {
        var records = files.Json<Records>(File);
        Groups = records.Groups;
        var paths = (from wide in Groups from kind in wide.Inner from narrow in kind.Inner select (wide, kind, narrow))
            .ToDictionary(path => path.narrow.Id, path => new[] { path.wide.Name, path.kind.Name, path.narrow.Name });
        foreach (var record in records.Goods)
        {
            var items = Array.ConvertAll(record.Items, line => wardrobe.Line(line, File));
            var path = paths.GetValueOrDefault(record.Group)
                ?? throw CatalogueFiles.Broken(File, $"{record.Id} stands in no group");
            var goods = new Goods(record.Id, record.Group, path, items, record.Cut, new(record.Coin, record.Diamond),
                record.Was, record.Name ?? items[0].Name,
                record.About is { } about ? residents.Named(about, File) : null,
                record.Film);
            if (!_byId.TryAdd(goods.Id, goods)) throw CatalogueFiles.Broken(File, $"{goods.Id} stands twice");
        }

        Goods = [.. _byId.Values.OrderByDescending(goods => goods.Film).ThenByDescending(goods => goods.Was > 0)];
    }

    public IReadOnlyList<Group> Groups { get; }

    /// <summary>What has a film comes first, then what costs less than before.</summary>
    public IReadOnlyList<Goods> Goods { get; }

    public Goods? Find(long id) => _byId.GetValueOrDefault((int)id);

    /// <summary>The group for things of this kind, also when the mall doesn't sell this one.</summary>
    public Bilingual KindOf(Wearable item) =>
        _byId.Values.FirstOrDefault(goods => goods.Items[0].List == item.List)?.Path[1]
        ?? Groups.SelectMany(wide => wide.Inner).FirstOrDefault(kind => kind.Unsold == item.List)?.Name
        ?? _byId.Values.First(goods => goods.Items[0].LoadingType == item.LoadingType).Path[1];

    sealed record Records(Group[] Groups, Record[] Goods);

    sealed record Record(
        int Id, int Group, string[] Items, int Coin = 0, int Diamond = 0, int Was = 0, BodyType? Cut = null,
        Bilingual? Name = null, Bilingual? About = null, bool Film = false);

    /// <param name="TopUp">Leads to buying diamonds and holds no goods.</param>
    /// <param name="Unsold">A list of things that belong here, though the mall sells none of them.</param>
    internal sealed record Group(int Id, Bilingual Name, Group[]? Groups = null, bool TopUp = false, string? Unsold = null)
    {
        public Group[] Inner => Groups ?? [];
    }
}
