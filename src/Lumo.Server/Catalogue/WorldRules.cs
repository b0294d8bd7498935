namespace Lumo.Server.Catalogue;

/// <summary>What it is worth to meet people in the maps.</summary>
internal sealed record WorldRules(WorldRules.Bond Friendship, WorldRules.Harvest Clovers)
{
    public const string File = "rules.json";

    public static WorldRules Read(CatalogueFiles files) => files.Json<WorldRules>(File);

    /// <param name="Points">Where each level begins.</param>
    /// <param name="PerDay">The most that two people gain in a day.</param>
    internal sealed record Bond(int[] Points, int PerDay);

    /// <param name="Alone">For a clover that one person picks.</param>
    /// <param name="Together">For one that takes several.</param>
    /// <param name="Keepsakes">What the first clover of each map holds.</param>
    internal sealed record Harvest(Find Alone, Find Together, int LeavesPerDay, Keepsake[] Keepsakes);

    internal sealed record Find(int Leaf, int Coin = 0);

    /// <param name="Owned">Coins for who has the item already.</param>
    internal sealed record Keepsake(string Map, string Item, int Owned);
}
