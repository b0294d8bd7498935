namespace Lumo.Server.Catalogue;

/// <param name="Type">0 a line of text, 1 a picture with title and subtitle.</param>
/// <param name="Minutes">How long before the first day it appeared.</param>
/// <param name="ForCollectors">It appears to those who have completed a role suit, when they do.</param>
internal sealed record OfficialNotice(
    int Id, int Type, int Minutes, Bilingual Title, Bilingual? Subtitle = null, string? Link = null,
    bool ForCollectors = false)
{
    public bool HasPicture => Type == 1;

    /// <summary>As the client spells that there is none.</summary>
    public string LinkOrNone => Link ?? (HasPicture ? "Kuvo" : "");
}
