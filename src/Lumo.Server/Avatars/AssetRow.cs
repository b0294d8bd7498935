namespace Lumo.Server.Avatars;

/// <summary>An asset as the client's lists read it.</summary>
/// <param name="BodyType">Flags: 1 female, 2 male.</param>
/// <param name="Category">The code of the picker that shows it; the avatar editors have none.</param>
internal sealed record AssetRow(
    int Id, string DisplayName, string AssetName, int BodyType, string Thumbnail, int Rarity, int LoadingType,
    int Category, bool IsDefault)
{
    /// <summary>The time that all records of the catalogue name.</summary>
    public const string Published = "2026-01-01 00:00:00";

    public int RenderingStyle { get; init; }
    public string AssetAuthor { get; init; } = "";
    public string Weight { get; init; } = "";
    public int Status { get; init; } = 1;
    public string CreateTime { get; init; } = Published;
    public string UpdateTime { get; init; } = Published;
}
