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
