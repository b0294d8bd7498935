using Lumo.Server.Catalogue;

namespace Lumo.Server.Avatars;

/// <summary>To whom things are shown: in this language, on the body that the account wears, as owned or not.</summary>
/// <param name="Owned">Numbers of parts and patterns. Whoever gives one more adds it.</param>
internal sealed record Collector(BodyType Body, Language Language, Wardrobe Wardrobe, HashSet<int> Owned)
{
    public bool Owns(Wearable item) => item.Free || Owned.Contains(Wardrobe.Owning(item).Id);
}
