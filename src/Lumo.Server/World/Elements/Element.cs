using Com.Orvin.Protobuf.World;
using Lumo.Server.Catalogue;
using Lumo.Server.Http;

namespace Lumo.Server.World.Elements;

/// <summary>Something to use, as it is in one room. World loop only.</summary>
internal abstract class Element(WorldRoom room, Fixture fixture)
{
    public Fixture Fixture => fixture;

    /// <summary>Whether clients hear of who uses it.</summary>
    public virtual bool IsShown => true;

    /// <summary>Nothing is lost when the room ends.</summary>
    public virtual bool IsAtRest => true;

    protected WorldRoom Room => room;

    protected IEnumerable<Member> Users => room.Members.Where(IsUsedBy);

    public abstract void Use(Member member, uint seat);

    /// <summary>The person has sat down.</summary>
    public virtual void Settle(Member member)
    {
    }

    public virtual void Release(Member member)
    {
        Refusal.Unless(IsUsedBy(member), "seatNotHeld");
        room.Elements.Free(member);
    }

    /// <summary>Who walks now has not left, but is carried.</summary>
    public virtual bool Carries(Member member) => false;

    /// <summary>Called before clients are told.</summary>
    public virtual void ChangeUsers()
    {
    }

    /// <summary>The room has ended.</summary>
    public virtual void Stop()
    {
    }

    /// <summary>All that there is to know: it replaces what a client knew.</summary>
    public RoomElementInfo Describe()
    {
        var info = new RoomElementInfo { Id = (ulong)fixture.Id, Type = fixture.Kind };
        info.SeatInfo.Add(Users.Select(user => new RoomElementSeatInfo
        {
            SeatId = user.Seat!.Number,
            UserId = (ulong)user.Id,
            SubSeatId = user.Seat.Place,
        }));
        Describe(info);
        return info;
    }

    protected virtual void Describe(RoomElementInfo info)
    {
    }

    protected bool IsUsedBy(Member member) => member.Seat?.Element == this;
}
