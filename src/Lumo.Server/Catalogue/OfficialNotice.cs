namespace Lumo.Server.Catalogue;

/// <param name="Type">0 a line of text, 1 a picture with title and subtitle.</param>
/// <param name="Minutes">How long before the first day it appeared.</param>
internal sealed record OfficialNotice(
    int Id, int Type, int Minutes, Bilingual Title, Bilingual? Subtitle = null, string? Link = null)
{
    public bool HasPicture => Type == 1;

    /// <summary>As the client spells that there is none.</summary>
    public string LinkOrNone => Link ?? (HasPicture ? "Kuvo" : "");
}
