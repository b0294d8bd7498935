namespace Lumo.Server.Catalogue;

/// <summary>All that is sold for pretend money, by the tab that lists it.</summary>
internal sealed class CashProducts
{
    const string File = "products.json";

    readonly Dictionary<string, Wearable[]> _items;

    public CashProducts(CatalogueFiles files, Wardrobe wardrobe, ResidentList residents)
    {
        var records = files.Json<Records>(File);
        (Tabs, Promotion, Privilege) = (records.Tabs, records.Promotion, records.Privilege);
        Lists = Array.ConvertAll([records.Diamonds, records.Packs, records.Cards], list =>
            Array.ConvertAll(list, product => product.About is { } about
                ? product with { About = residents.Named(about, File) }
                : product));
        _items = All.ToDictionary(product => product.Id, product =>
            Array.ConvertAll(product.Items ?? [], line => wardrobe.Line(line, File)));

        // The dialog after a purchase shows currencies only, and the store joins the ids by "|".
        if (All.FirstOrDefault(product => product.Coin + product.Diamond == 0 || product.Id.Contains('|')) is { } odd)
        {
            throw CatalogueFiles.Broken(File, $"{odd.Id} holds no currency, or has a sign in its name that cannot be");
        }
    }

    public Tab[] Tabs { get; }
    public Bilingual Promotion { get; }
    public Bilingual Privilege { get; }

    /// <summary>By the type of the tab.</summary>
    public CashProduct[][] Lists { get; }

    public IEnumerable<CashProduct> All => Lists.SelectMany(list => list);

    public CashProduct? Find(string id) => All.FirstOrDefault(product => product.Id == id);

    public Wearable[] ItemsOf(CashProduct product) => _items[product.Id];

    public Tab TabOf(CashProduct product) => Tabs[Array.FindIndex(Lists, list => list.Contains(product))];

    sealed record Records(
        Tab[] Tabs, Bilingual Promotion, Bilingual Privilege, CashProduct[] Diamonds, CashProduct[] Packs,
        CashProduct[] Cards);

    internal sealed record Tab(int Type, Bilingual Name);
}
