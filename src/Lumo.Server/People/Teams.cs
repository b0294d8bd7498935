using Lumo.Server.Http;

namespace Lumo.Server.People;

/// <summary>Friends who want to shoot together. Kept in memory: after a restart everybody is alone.</summary>
internal sealed class Teams(Backend backend)
{
    const int MostMembers = 4;

    readonly Lock _changing = new();
    readonly Dictionary<long, List<long>> _members = [];
    readonly Dictionary<long, (long Team, long Until)> _invitations = [];
    long _last;

    /// <summary>An invitation waits for this person's answer, or they are in a team with others.</summary>
    public bool IsTaken(long account)
    {
        lock (_changing) return Invitation(account) > 0 || _members.Values.Any(team => team.Count > 1 && team.Contains(account));
    }

    /// <param name="team">None: the one that the inviter leads, made if need be.</param>
    public void Invite(long from, long target, long? team)
    {
        lock (_changing)
        {
            Refusal.Unless(Invitation(target) == 0, "teamInvited");
            var id = team ?? _members.FirstOrDefault(known => known.Value[0] == from).Key;
            if (id == 0) _members[id = ++_last] = [from];
            Refusal.Unless(Members(id).Contains(from), "notAllowed");
            Refusal.Unless(Members(id).Count < MostMembers, "full");
            _invitations[target] = (id, backend.Now + backend.Options.InviteSeconds * 1000L);
        }
    }

    /// <summary>An answer that comes too late changes nothing.</summary>
    public void Answer(long account, long team, bool accepts)
    {
        lock (_changing)
        {
            if (Invitation(account) != team) return;

            _invitations.Remove(account);
            var members = Members(team);
            if (accepts && members.Count is > 0 and < MostMembers && !members.Contains(account)) members.Add(account);
        }
    }

    /// <summary>The leader sends others away; everybody may go.</summary>
    public void Remove(long by, long team, long member)
    {
        lock (_changing)
        {
            var members = Members(team);
            Refusal.Unless(members.Contains(by) && (by == member || members[0] == by), "notAllowed");
            members.Remove(member);
            if (members.Count == 0) _members.Remove(team);
        }
    }

    List<long> Members(long team) => _members.GetValueOrDefault(team) ?? [];

    long Invitation(long account) =>
        _invitations.TryGetValue(account, out var open) && open.Until > backend.Now ? open.Team : 0;
}
