namespace Lumo.Server.Avatars;

/// <summary>A collection as the client reads it: a role suit, or all that a draw holds.</summary>
/// <param name="Progress">How many pieces are collected, and how many there are.</param>
internal sealed record SuitRow(
    int Id, string DisplayName, int Rarity, int BodyType, int[] Progress, string Cover, string Thumbnail)
{
    public const int Nothing = 0, Begun = 1, Complete = 2;

    public int Status { get; init; } = Progress[0] == Progress[1] ? Complete : Progress[0] > 0 ? Begun : Nothing;
    public int Stars => Rarity;
    public string VirtualId => $"{Id}";
    public string Background => Cover;
}
