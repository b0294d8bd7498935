using Lumo.Server.Avatars;

namespace Lumo.Server.Catalogue;

/// <summary>One thing in the mall, or a set of things.</summary>
/// <param name="Path">The names of the groups in which it stands, the widest first.</param>
/// <param name="Cut">The body that it is made for; none for both. The other one may wear it too.</param>
/// <param name="Was">What all of it cost before; 0 when that has not changed.</param>
internal sealed record Goods(
    int Id, int Group, Bilingual[] Path, Wearable[] Items, BodyType? Cut, Price Price, int Was, Bilingual Name,
    Bilingual? About, bool Film)
{
    /// <summary>A set costs only the share of the pieces that its buyer lacks.</summary>
    public Price PriceOf(int pieces)
    {
        return new(Share(Price.Coin), Share(Price.Diamond));

        int Share(int whole) => (whole * pieces + Items.Length - 1) / Items.Length;
    }
}
