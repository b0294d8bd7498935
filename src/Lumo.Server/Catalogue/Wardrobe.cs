using Lumo.Server.Avatars;
using Lumo.Server.Http;

namespace Lumo.Server.Catalogue;

/// <summary>A part or a pattern. It has one number and is owned once for both bodies.</summary>
/// <param name="Name">Without "cf_", "cm_" or "cn_".</param>
/// <param name="List">The editor's list that shows it.</param>
/// <param name="Pattern">Comes with the part.</param>
internal sealed record Wearable(int Id, string Name, string List, Bilingual Title, int Rarity, bool IsFree, string? Pattern = null)
{
    public bool IsClothing => List.StartsWith("assetlist_clothes_", StringComparison.Ordinal);

    public bool IsPerBody => IsClothing || Name.StartsWith("acc_back_pack", StringComparison.Ordinal);

    public string AssetName(BodyType body) => (!IsPerBody ? "cn_" : body == BodyType.Female ? "cf_" : "cm_") + Name;
}

/// <summary>All parts and patterns, and what the starter figures wear.</summary>
internal sealed class Wardrobe
{
    const string RightHand = "_right";

    readonly Dictionary<string, Wearable> _named = new(StringComparer.OrdinalIgnoreCase);

    public Wardrobe(CatalogueFiles files)
    {
        var ids = new HashSet<int>();
        Parts = Read("avatar/parts.txt", row => Add(row, ListOfPart(row[1]), row.Option("free") == "yes"));
        Patterns = Read("avatar/patterns.txt", row => Add(row, "patternlist_cn_" + row[1], row.Option("rarity") == null));
        Starters = [.. files.List("avatar/outfits", "*_default_character_config*.json").Select(file => Priced(ReadFigure(files, file)))];

        List<Wearable> Read(string table, Func<TableRow, Wearable> read) => files.Has(table) ? files.Table(table, read) : [];

        Wearable Add(TableRow row, string list, bool isFree)
        {
            var id = int.Parse(row.Option("id") ?? throw new FormatException("id= is missing"));
            var item = new Wearable(id, row[0], list, new(row[2], row[3]), int.Parse(row.Option("rarity") ?? "1"), isFree, row.Option("pattern"));
            return ids.Add(id) && _named.TryAdd(item.Name, item) ? item : throw new FormatException($"{item.Name} or its id {id} stands twice");
        }
    }

    public IReadOnlyList<Wearable> Parts { get; }
    public IReadOnlyList<Wearable> Patterns { get; }

    /// <summary>For each starter figure, the ids of what it wears that is not free.</summary>
    public IReadOnlyList<HashSet<int>> Starters { get; }

    /// <summary>What must be owned to wear this: a right-hand piece goes with its left one.</summary>
    public Wearable Owning(Wearable item) => Find(item.Name) ?? item;

    /// <summary>The ids that must be owned to wear this avatar. What the tables do not know is not for sale, so it needs none.</summary>
    public HashSet<int> Priced(AvatarText avatar)
    {
        var worn = avatar.Assets.Select(Find).OfType<Wearable>().ToList();
        return [.. worn.Where(item => !item.IsFree && !worn.Any(part => part.Pattern == item.Name)).Select(item => item.Id)];
    }

    Wearable? Find(string asset)
    {
        var name = asset.ToLowerInvariant() is ['c', 'f' or 'm' or 'n', '_', .. var rest] ? rest : asset;
        var left = name.EndsWith(RightHand, StringComparison.Ordinal) ? _named.GetValueOrDefault(name[..^RightHand.Length]) : null;
        return left ?? _named.GetValueOrDefault(name);
    }

    static string ListOfPart(string kind) => kind switch
    {
        "hairFront" or "hairBack" or "hairSide" or "hairOver" => "assetlist_hair_" + kind["hair".Length..].ToLowerInvariant(),
        "dress" or "top" or "bottom" or "socks" or "shoes" or "gloves" or "coat" => "assetlist_clothes_" + kind,
        _ => "assetlist_accessory_" + kind,
    };

    static AvatarText ReadFigure(CatalogueFiles files, string file)
    {
        try
        {
            return AvatarText.Read(files.Text(file));
        }
        catch (Refusal)
        {
            throw CatalogueFiles.Broken(file, "it is no avatar");
        }
    }
}
