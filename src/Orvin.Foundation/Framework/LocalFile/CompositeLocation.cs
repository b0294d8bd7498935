/*
 * Joins locations into one that can read or write as soon as one member can. The file operations
 * themselves are in CompositeLocationExtension, which walks the list in its order.
 */
namespace Orvin.Framework.LocalFile;

/// <summary>Several locations that are tried one after another.</summary>
public class CompositeLocation : IFileLocation
{
    public CompositeLocation(params IFileLocation[] locations)
    {
        // Refuses null as well as an empty list, since BasePath relies on a first member.
        FrameworkException.ThrowIf(locations is not { Length: > 0 }, "Locations is invalid.");
        // Copied, so a later change to the caller's array does not reach the list.
        Locations = [.. locations];
    }

    public IReadOnlyList<IFileLocation> Locations { get; }

    public bool ReadEnable => Locations.Any(location => location.ReadEnable);

    public bool WriteEnable => Locations.Any(location => location.WriteEnable);

    /// <summary>
    /// Reads and writes through the members use each member's own base; this one serves callers
    /// that build a single path, such as ClusterFileGroup.
    /// </summary>
    public string BasePath => Locations[0].BasePath;

    /// <summary>
    /// The order of the type arguments is the order of the attempts.
    /// </summary>
    public static CompositeLocation Create<T1, T2>()
        where T1 : IFileLocation, new()
        where T2 : IFileLocation, new()
        => new(new T1(), new T2());

    public static CompositeLocation Create<T1, T2, T3>()
        where T1 : IFileLocation, new()
        where T2 : IFileLocation, new()
        where T3 : IFileLocation, new()
        => new(new T1(), new T2(), new T3());

    public static CompositeLocation Create<T1, T2, T3, T4>()
        where T1 : IFileLocation, new()
        where T2 : IFileLocation, new()
        where T3 : IFileLocation, new()
        where T4 : IFileLocation, new()
        => new(new T1(), new T2(), new T3(), new T4());

    public static CompositeLocation Create<T1, T2, T3, T4, T5>()
        where T1 : IFileLocation, new()
        where T2 : IFileLocation, new()
        where T3 : IFileLocation, new()
        where T4 : IFileLocation, new()
        where T5 : IFileLocation, new()
        => new(new T1(), new T2(), new T3(), new T4(), new T5());
}
