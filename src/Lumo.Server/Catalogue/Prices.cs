using Lumo.Server.Money;

namespace Lumo.Server.Catalogue;

internal sealed record Price(int Coin = 0, int Diamond = 0)
{
    public Currency Currency => Diamond > 0 ? Currency.Diamond : Currency.Coin;
    public int Amount => Diamond > 0 ? Diamond : Coin;
}

/// <summary>What things cost that are not in the mall.</summary>
internal sealed record Prices(Price RenameCard)
{
    public static Prices Read(CatalogueFiles files) => files.Json<Rules>("data/rules.json").Prices;

    sealed record Rules(Prices Prices);
}
