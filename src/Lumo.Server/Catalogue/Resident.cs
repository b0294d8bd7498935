namespace Lumo.Server.Catalogue;

/// <summary>A made-up person who lives on every server.</summary>
/// <param name="Follows">Other residents.</param>
internal sealed record Resident(
    long Id, string Uid, Bilingual Name, int Gender, string Birthday, Bilingual Area, Bilingual Intro, long[] Follows,
    Resident.Looks Look)
{
    /// <param name="Outfit">
    /// The name of the avatar's configuration, with which the names of the portraits begin.
    /// </param>
    internal sealed record Looks(string Outfit);
}
