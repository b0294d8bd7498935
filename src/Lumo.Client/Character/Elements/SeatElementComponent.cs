using Com.Orvin.Protobuf.World;
using Lumo.App.Produce;
using Lumo.Interaction;

namespace Lumo.World.Element;

/// <summary>
/// An element with seats, which may be doors or cabins as well. The server tells who is on them; this finds out who has
/// come and gone, and tells the seats.
/// </summary>
public abstract class SeatElementComponent<T> : MapElementComponent where T : InteractionObjectController
{
    Dictionary<ulong, RoomElementSeatInfo> _seated = [];

    /// <summary>By the number of the seat.</summary>
    protected Dictionary<uint, T> m_Seats { get; } = [];

    /// <summary>Under which its state is told.</summary>
    protected abstract string Notice { get; }

    public override bool ElementActive
    {
        get;
        set
        {
            if (value && WorldManager.Instance.GetElementData(Id) is { } known) OnInfoChange(known.Now());
            field = value;
        }
    }

    public override InteractionObjectController? GetSeat(uint seatID) => m_Seats.GetValueOrDefault(seatID);

    public override ElementSeatInfoChange? EntryOf(long userId) =>
        _seated.GetValueOrDefault((ulong)userId) is { } seat
            ? ElementSeatInfoChange.Of(seat, SeatUseStatus.EnterSeat) : null;

    public void OnInfoChange(RoomElementInfo info)
    {
        if (info.Id != Id || !HasState(info)) return;
        if (info.SeatInfo.DistinctBy(seat => seat.UserId).Count() < info.SeatInfo.Count) return;
        BeforeChanges(info);
        var seated = info.SeatInfo.ToDictionary(seat => seat.UserId);
        foreach (var change in DiffElementSeat(seated))
            m_Seats.GetValueOrDefault(change.seatID).OrNull()?.OnInteractionChange(change);
        AfterChanges(info);
    }

    public override void OnUpdateElement(MapElement data)
    {
        base.OnUpdateElement(data);
        Reset();
        Observe<RoomElementInfo>(Notice, nameof(OnInfoChange));
    }

    public override void OnDestoryElement()
    {
        Reset();
        LumoNetworkManager.Instance.OrNull()?.RemoveNoticeObserver(Notice, this);
        base.OnDestoryElement();
    }

    /// <summary>Who uses it is forgotten: the next notice that still names the user lets him begin again.</summary>
    public void RemoveSeatCharacter(long userId) => _seated.Remove((ulong)userId);

    public override string ToString() =>
        $"{base.ToString()}seat: \n{string.Concat(m_Seats.Select(seat => $"    {seat.Key}: {seat.Value}\n"))}";

    protected override void OnCreated()
    {
        base.OnCreated();
        List<T> seats = [];
        AllInChildren(seats);
        foreach (var seat in seats)
        {
            m_Seats[seat.interactionObjectID] = seat;
            seat.InitData(this);
        }

        Observe<RoomElementInfo>(Notice, nameof(OnInfoChange));
    }

    /// <summary>The notice has what this kind needs to know.</summary>
    protected virtual bool HasState(RoomElementInfo info) => true;

    protected virtual void BeforeChanges(RoomElementInfo info)
    {
    }

    protected virtual void AfterChanges(RoomElementInfo info)
    {
    }

    /// <summary>First who has come, then who has gone. Who only changes the seat has done neither.</summary>
    List<ElementSeatInfoChange> DiffElementSeat(Dictionary<ulong, RoomElementSeatInfo> seated)
    {
        var before = _seated;
        _seated = seated;
        return
        [
            .. seated.Values.Where(seat => !before.ContainsKey(seat.UserId))
                .Select(seat => ElementSeatInfoChange.Of(seat, SeatUseStatus.EnterSeat)),
            .. before.Values.Where(seat => !seated.ContainsKey(seat.UserId))
                .Select(seat => ElementSeatInfoChange.Of(seat, SeatUseStatus.LeaveSeat)),
        ];
    }

    void Reset()
    {
        foreach (var seat in m_Seats.Values.Where(seat => seat)) seat.ResetInteration();
        _seated = [];
    }
}
