using Lumo.Server.Avatars;

namespace Lumo.Server.Catalogue;

/// <summary>A set of parts to collect, with a tale whose chapters open on the way.</summary>
/// <param name="Common">Lines of the wardrobe, as are <paramref name="Extra"/>.</param>
internal sealed record RoleSuit(
    int Id, string Asset, Bilingual Name, int Rarity, string[] Common, string[] Extra, RoleSuit.Chapter[] Tale)
{
    public const string File = "suits.json";

    /// <summary>The name of the configuration in which this body wears all of it.</summary>
    public string Figure(BodyType body) => (body == BodyType.Male ? "cm_" : "cf_") + Asset;

    /// <param name="Items">How many pieces open it.</param>
    internal sealed record Chapter(int Id, int Items, Bilingual Title, Bilingual Text);
}
