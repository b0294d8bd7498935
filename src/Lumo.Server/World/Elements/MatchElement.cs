using Lumo.Server.Catalogue;

namespace Lumo.Server.World.Elements;

/// <summary>
/// Ground on which people stand to be matched. Clients ask again and again until they get a yes.
/// </summary>
internal sealed class MatchElement(WorldRoom room, Fixture fixture) : Element(room, fixture)
{
    readonly HashSet<Member> _here = [];

    public override bool IsShown => false;

    public IEnumerable<Member> Here => _here.Where(Room.Members.Contains);

    public override void Use(Member member, uint seat)
    {
        _here.IntersectWith(Room.Members);
        _here.Add(member);
    }

    public override void Release(Member member) => _here.Remove(member);
}
