namespace Lumo.App;

/// <summary>What a thing of the mall costs, and what it cost before a discount. A word stands where it costs nothing.</summary>
/// <param name="texts">The root of its texts' keys.</param>
readonly struct PriceLines(
    TextGraphic price, TextGraphic original, string texts, float numberSize, float wordSize)
{
    public static Sprite SignOf(int currency, Sprite coin, Sprite diamond, Sprite sparkle) =>
        (CurrencyType)currency switch
        {
            CurrencyType.DIAMOND => diamond,
            CurrencyType.SPARKLE => sparkle,
            _ => coin,
        };

    public void Show(int amount, int originalAmount, bool isDiscount)
    {
        Write(price, amount, $"priceText/text{(isDiscount ? "1" : "")}");
        original.Object.Active = isDiscount;
        if (isDiscount) Write(original, originalAmount, "originalPriceText/text");
    }

    void Write(TextGraphic label, int amount, string free) => (label.Text, label.Size) = amount < 1
        ? (Locale.GetText($"{texts}/{free}"), wordSize)
        : ($"{amount}", numberSize);
}
