namespace Lumo.Server.Catalogue;

/// <summary>One sentence for each thing that can be got.</summary>
internal sealed class ItemSentences
{
    const string File = "items.txt";

    readonly Dictionary<int, Bilingual> _byItem = [];

    public ItemSentences(CatalogueFiles files, Wardrobe wardrobe, ResidentList residents)
    {
        foreach (var (line, text) in files.Table(File, row => (row[0], new Bilingual(row[1], row[2]))))
        {
            _byItem[wardrobe.Line(line, File).Id] = residents.Named(text, File);
        }
    }

    public string Of(Wearable item, Language language) => _byItem.GetValueOrDefault(item.Id)?[language] ?? "";
}
