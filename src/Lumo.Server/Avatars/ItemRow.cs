namespace Lumo.Server.Avatars;

/// <summary>A part or pattern as the client's collections, packs and draws read it.</summary>
/// <param name="ThirdCategory">What kind of thing it is.</param>
internal sealed record ItemRow(
    int Id, string DisplayName, string ThirdCategory, int BodyType, string Thumbnail, int Rarity, string Description,
    bool IsOwn)
{
    public int CategoryId => 0;
    public int RenderingStyle => 0;
    public bool FirstGet => !IsOwn;
}
