using Com.Orvin.Protobuf.World;

namespace Lumo.Server.Catalogue;

/// <summary>A place where people meet.</summary>
/// <param name="Asset">The name of its scene.</param>
/// <param name="Toast">What greets who enters.</param>
/// <param name="Hub">Where everybody begins.</param>
internal sealed record WorldMap(
    int Id, string Asset, Bilingual Name, Bilingual Intro, Bilingual Toast, string Music, bool Hub, bool Locked,
    Fixture[] Elements)
{
    /// <summary>How far from anything to use somebody can walk.</summary>
    const float Surroundings = 80;

    public Fixture Born => Elements.First(fixture => fixture.Kind == MapElementType.BornArea);

    public Vector3 Low { get; } = Elements.Select(fixture => fixture.Position).Aggregate(Vector3.Min)
        - new Vector3(Surroundings);

    public Vector3 High { get; } = Elements.Select(fixture => fixture.Position).Aggregate(Vector3.Max)
        + new Vector3(Surroundings);
}
