namespace Lumo;

/// <summary>
/// So many units of <see cref="to"/> for one of <see cref="from"/>; both are <see cref="CurrencyType"/> numbers.
/// </summary>
public class ExchangeRate
{
    public int from, to, rate;
}
