using Lumo.Server.Http;
using Lumo.Server.Money;

namespace Lumo.Server.Catalogue;

internal sealed record Price(int Coin = 0, int Diamond = 0)
{
    public Currency Currency => Diamond > 0 ? Currency.Diamond : Currency.Coin;
    public int Amount => Diamond > 0 ? Diamond : Coin;

    /// <summary>Refuses a buyer who was shown another price.</summary>
    public void Confirm(Call call) => Refusal.Unless(
        call.Number("price", 0, int.MaxValue) == Amount && call.Choice<Currency>("currencyType") == Currency,
        "priceChanged");
}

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
