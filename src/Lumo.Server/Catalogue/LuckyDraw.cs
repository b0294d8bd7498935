namespace Lumo.Server.Catalogue;

/// <summary>The pools of the lucky draw and its rules.</summary>
internal sealed class LuckyDraw
{
    const string File = "gacha.json";

    readonly Dictionary<int, int> _doubles;

    public LuckyDraw(CatalogueFiles files, Wardrobe wardrobe)
    {
        var records = files.Json<Records>(File);
        (Note, Ways, _doubles) = (records.Note, records.Draws, records.Doubles);
        Pools = Array.ConvertAll(records.Pools, pool => new DrawPool(
            pool.Id, pool.Name, pool.About, pool.Days, pool.Chances,
            Array.ConvertAll(pool.Items, line => wardrobe.Line(line, File)), records.Sure));
        if (Pools.FirstOrDefault(pool => !pool.IsSound) is { } odd)
        {
            throw CatalogueFiles.Broken(File, $"the chances of pool {odd.Id} are not those of its things");
        }
    }

    /// <summary>What the draw promises.</summary>
    public Bilingual Note { get; }

    public IReadOnlyList<Way> Ways { get; }
    public IReadOnlyList<DrawPool> Pools { get; }

    /// <summary>By the number of stars.</summary>
    public IEnumerable<KeyValuePair<int, int>> Doubles => _doubles;

    /// <summary>The coins that somebody gets in place of a thing that they own already.</summary>
    public int CoinsFor(Wearable item) => _doubles[item.Rarity];

    sealed record Records(
        Bilingual Note, Way[] Draws, Promise Sure, Dictionary<int, int> Doubles, Pool[] Pools);

    sealed record Pool(
        int Id, Bilingual Name, Bilingual About, int Days, Dictionary<int, int> Chances, string[] Items);

    /// <summary>One or more draws for a price.</summary>
    internal sealed record Way(int Id, int Draws, int GachaCoin);

    /// <summary>How often a draw brings something new, and from how many stars on, while there is any.</summary>
    internal sealed record Promise(int Every, int Stars);
}
