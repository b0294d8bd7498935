using Com.Orvin.Protobuf.World;
using Lumo.Server.Catalogue;
using Lumo.Server.Http;

namespace Lumo.Server.World.Elements;

/// <summary>A bench, a machine, or a circle of seats in which people talk among themselves.</summary>
internal sealed class SeatElement(WorldRoom room, Fixture fixture) : Element(room, fixture)
{
    public bool IsFree(uint seat) => Users.All(user => user.Seat!.Number != seat);

    public override void Use(Member member, uint seat)
    {
        var isCircle = Fixture.Kind == MapElementType.ChatArea;
        Refusal.Unless(Fixture.HasSeat(seat) || isCircle && seat == 0, "worldValue");
        if (IsUsedBy(member) && member.Seat!.Number == seat) return;

        Refusal.Unless(seat == 0 || IsFree(seat), "seatTaken");
        Room.Elements.Seat(member, new(this, seat));
    }
}
