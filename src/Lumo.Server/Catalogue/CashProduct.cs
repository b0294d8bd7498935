namespace Lumo.Server.Catalogue;

internal enum ProductKind { Diamonds, Pack, Card, CardPack }

/// <summary>Something that is sold for pretend money.</summary>
/// <param name="Category">Says what it is.</param>
/// <param name="Yuan">Its price on the mainland, in hundredths.</param>
/// <param name="Dollars">The same overseas.</param>
/// <param name="Pictures">Files of the picture host; the lists show the first.</param>
/// <param name="Items">Lines of the wardrobe.</param>
/// <param name="PerDay">Diamonds for each day on which the holder signs in.</param>
/// <param name="Limit">How often one may buy it within <paramref name="Days"/>; 0 when there is no limit.</param>
/// <param name="Days">0 for ever. How long a card runs.</param>
/// <param name="Top">One line about how often, or what for.</param>
/// <param name="Bonus">Comes on top, with a mark on the card.</param>
internal sealed record CashProduct(
    string Id, Bilingual Name, CashPrice Yuan, CashPrice Dollars, string[] Pictures,
    ProductKind Category = ProductKind.Diamonds, int Coin = 0, int Diamond = 0, string[]? Items = null, int PerDay = 0,
    int Limit = 0, int Days = 0, Bilingual? Top = null, Bilingual? About = null, Bonus? Bonus = null);

/// <param name="Was">The price before; 0 when it has not changed.</param>
internal sealed record CashPrice(int Now, int Was = 0);

/// <param name="Mark">What the card says, such as "+500 coins".</param>
internal sealed record Bonus(int Coin, Bilingual Mark);
