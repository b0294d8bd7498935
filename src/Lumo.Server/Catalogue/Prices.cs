namespace Lumo.Server.Catalogue;

/// <param name="Diamond">
/// For the first, the second, the third that somebody buys; there are no more than prices.
/// </param>
internal sealed record RisingPrice(int[] Diamond);

/// <summary>What things cost that are not in the mall.</summary>
internal sealed record Prices(Price RenameCard, Price OutfitSlot, RisingPrice BodySlots)
{
    public static Prices Read(CatalogueFiles files) => files.Json<Rules>("rules.json").Prices;

    sealed record Rules(Prices Prices);
}
