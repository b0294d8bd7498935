using Lumo.Interaction;

namespace Lumo.World.Element;

/// <summary>The elements of the map that is on stage.</summary>
public static class MapElements
{
    static readonly List<MapElementComponent> All = [];

    static MapElements() => Loop.OnReset(All.Clear);

    public static MapElementComponent? Find(ulong id) =>
        id == 0 ? null : All.Find(element => element && element.Id == id);

    /// <summary>Where people begin.</summary>
    public static BornElementComponent? Start => All.OfType<BornElementComponent>().FirstOrDefault(start => start);

    public static InteractionObjectController? Seat(ulong elementId, uint seatId) =>
        Find(elementId).OrNull()?.GetSeat(seatId);

    internal static void Add(MapElementComponent element) => All.Add(element);

    internal static void Remove(MapElementComponent element) => All.Remove(element);
}
