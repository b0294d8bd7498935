using Com.Orvin.Protobuf.World;

namespace Lumo.World.Element;

public enum SeatUseStatus { EnterSeat, LeaveSeat }

/// <summary>Somebody has taken or left a seat of an element.</summary>
/// <param name="userID">Who.</param>
/// <param name="seatID">The thing.</param>
/// <param name="subSeatID">The place in it, from 1.</param>
/// <param name="status">Come or gone.</param>
public readonly record struct ElementSeatInfoChange(ulong userID, uint seatID, uint subSeatID, SeatUseStatus status)
{
    public static ElementSeatInfoChange Of(RoomElementSeatInfo seat, SeatUseStatus status) =>
        new(seat.UserId, seat.SeatId, seat.SubSeatId, status);

    public override string ToString() => $"[{userID} => {seatID}, {status}]";
}
