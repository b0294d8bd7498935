namespace Lumo.Content.Steps.Avatars;

/// <summary>A part, pattern or preset as the backend reads it: owned once, with the asset for each body.</summary>
/// <param name="line">Its name in the tables, which other records use.</param>
/// <param name="twin">Id of the right-hand piece that comes with it, else 0.</param>
/// <param name="pattern">The pattern that a part shows from the start, and may show without its being owned.</param>
/// <param name="offered">The bodies in whose lists it stands: 1 female, 2 male, 3 both.</param>
/// <param name="pieces">What a preset wears that is not free.</param>
sealed record AssetRecord(
    int id, string line, string list, int loadingType, Names name, string female, string male, int rarity, bool free,
    int twin = 0, string pattern = "", int offered = 3, string[]? pieces = null)
{
    public const int Hair = 9, Clothes = 10, Accessory = 11, Pattern = 12, Preset = 13;

    public static AssetRecord Of(Part part, Part? twin) => new(
        int.Parse(part["id"]), part.Name, part.ListName, LoadingTypeOf(part), new(part.English, part.Chinese),
        female: part.Asset(false), male: part.Asset(true), rarity: part["rarity"] == "" ? 1 : int.Parse(part["rarity"]),
        part.IsFree, twin == null ? 0 : int.Parse(twin["id"]), part["pattern"]);

    static int LoadingTypeOf(Part part) => part.IsHair ? Hair : part.IsGarment ? Clothes : Accessory;
}
