namespace Lumo.Server.Catalogue;

internal enum ProductKind { Diamonds, Pack, Card, CardPack }

/// <summary>Something that is sold for pretend money.</summary>
/// <param name="Category">Says what it is.</param>
/// <param name="Amount">Its price in hundredths, as is <paramref name="Was"/>, the price before.</param>
/// <param name="Pictures">Files of the picture host; the lists show the first.</param>
/// <param name="Items">Lines of the wardrobe.</param>
/// <param name="PerDay">Diamonds for each day on which the holder signs in.</param>
/// <param name="Limit">How often one may buy it within <paramref name="Days"/>; 0 when there is no limit.</param>
/// <param name="Days">0 for ever. How long a card runs.</param>
/// <param name="Top">One line about how often, or what for.</param>
internal sealed record CashProduct(
    string Id, Bilingual Name, int Amount, string[] Pictures, ProductKind Category = ProductKind.Diamonds, int Was = 0,
    int Coin = 0, int Diamond = 0, string[]? Items = null, int PerDay = 0, int Limit = 0, int Days = 0,
    Bilingual? Top = null, Bilingual? About = null);
