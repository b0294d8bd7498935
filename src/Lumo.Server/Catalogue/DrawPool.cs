namespace Lumo.Server.Catalogue;

/// <summary>Things that can be drawn.</summary>
/// <param name="Days">How long it runs before it begins anew.</param>
/// <param name="Chances">By the number of stars, out of <see cref="Whole"/>.</param>
internal sealed record DrawPool(
    int Id, Bilingual Name, Bilingual About, int Days, IReadOnlyDictionary<int, int> Chances, Wearable[] Items,
    LuckyDraw.Promise Sure)
{
    public const int Whole = 1000;

    public bool IsSound => Chances.Values.Sum() == Whole && Items.All(item => Chances.ContainsKey(item.Rarity))
        && Chances.Keys.All(stars => Items.Any(item => item.Rarity == stars));

    /// <param name="number">Counts all that somebody has drawn from this pool, from 1.</param>
    public Wearable Draw(int number, Func<Wearable, bool> owns)
    {
        List<Wearable> candidates = number % Sure.Every == 0 ? [.. Items.Where(item => !owns(item))] : [];
        var better = candidates.FindAll(item => item.Rarity >= Sure.Stars);
        if (better.Count > 0) candidates = better;
        if (candidates.Count == 0)
        {
            var stars = Roll();
            candidates = [.. Items.Where(item => item.Rarity == stars)];
        }

        return candidates[Random.Shared.Next(candidates.Count)];
    }

    int Roll()
    {
        var rest = Random.Shared.Next(Whole);
        return Chances.First(chance => (rest -= chance.Value) < 0).Key;
    }
}
