using Lumo.Server.Avatars;

namespace Lumo.Server.Catalogue;

/// <summary>A part, pattern or preset. It has one number and is owned once for both bodies.</summary>
/// <param name="Line">Its name in the tables, by which other records refer to it.</param>
/// <param name="List">The editor's list that shows it.</param>
/// <param name="Twin">The id of the right-hand piece that comes with it, else 0.</param>
/// <param name="Pattern">Comes with the part.</param>
/// <param name="Offered">The bodies in whose lists it stands.</param>
/// <param name="Pieces">Lines of what a preset wears that is not free: it is there for who owns all of them.</param>
internal sealed record Wearable(
    int Id, string Line, string List, int LoadingType, Bilingual Name, string Female, string Male, int Rarity,
    bool Free, int Twin, string Pattern, int Offered = Wearable.BothBodies,
    string[]? Pieces = null)
{
    public const int BothBodies = 3;

    public string Asset(BodyType body) => body == BodyType.Male ? Male : Female;

    /// <summary>The bodies that <see cref="Asset"/> fits, as the client's flags.</summary>
    public int Fits(BodyType body) => Female == Male ? BothBodies : (int)body;

    public bool IsOffered(BodyType body) => (Offered & (int)body) != 0;

    public string Thumbnail(BodyType body) => Asset(body) + "_thumbnail.png";
}
