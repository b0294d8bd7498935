using Com.Orvin.Protobuf.World;

namespace Lumo.Server.Catalogue;

/// <summary>Something in a map that people use: a bench, a door, a way to another map.</summary>
/// <param name="Key">The name of its object in the scene.</param>
/// <param name="Asset">The template of one that is not part of the scene; else empty.</param>
/// <param name="Turn">Degrees about the three axes.</param>
/// <param name="Seats">Places that are told apart; 0 where there is but one.</param>
/// <param name="MinPlayer">How many people it takes; 0 is one.</param>
/// <param name="Respawn">Seconds until something collected has grown back.</param>
/// <param name="Open">Seconds for which it stays open.</param>
/// <param name="Run">Seconds that a ride takes.</param>
/// <param name="Far">The other station of a ride.</param>
/// <param name="Ashore">Where the first rider gets off, at either station, and the degrees by which the row turns.</param>
/// <param name="Partner">The other end of a ring of light.</param>
/// <param name="Target">The scene to which it leads.</param>
/// <param name="Adapt">It is put on the ground below its place.</param>
internal sealed record Fixture(
    int Id, MapElementType Kind, string Key, string Asset, float[] Place, float[] Turn, int Seats, int MinPlayer,
    int Respawn, int Open, int Run, float[] Far, float[][] Ashore, int Partner, float Radius, string Target,
    string[] Colours, bool Adapt, bool FirstPerson)
{
    public Vector3 Position => new(Place);

    /// <summary>Seats are numbered from 1.</summary>
    public bool HasSeat(uint number) => number >= 1 && number <= Math.Max(Math.Max(1, Seats), MinPlayer);
}
