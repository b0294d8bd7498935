/*
 * Keeps who walks in which line in two dictionaries that must agree: teams by their id, and the
 * team id of each member. JoinWorldTeam and LeaveWorldTeam write to both, and creating, releasing
 * and clearing go through them. After RegisterObservers, two server notices come in: one moves the
 * avatars of a line, the other changes its leader and takes people out. StatefulMultiController
 * reads the result through CheckInTeam in its late update, so a change here shows in held hands
 * and in who follows whom without a further call.
 */
using System.Diagnostics.CodeAnalysis;
using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.World.Action;
using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.App.Produce;
using Lumo.NativeServices;

namespace Lumo.Character;

/// <summary>The lines of people who walk hand in hand, as the server has told.</summary>
public class StatefulMultiManager : Singleton<StatefulMultiManager>
{
    readonly Dictionary<ulong, WorldTeamInfo> _worldTeams = [];
    /// <summary>
    /// One entry per user, so nobody is in two lines at once.
    /// </summary>
    readonly Dictionary<long, ulong> _membersTeams = [];

    /// <summary>At every map.</summary>
    public void RegisterObservers()
    {
        var server = LumoNetworkManager.Instance;
        Observe<StateSyncActionPushReq>(LumoNotification.STATESYNCACTIONCHANGE, nameof(ReceiveStateSyncLocation));
        Observe<ActionMemberChangePushReq>(LumoNotification.ACTIONMEMBERCHANGE, nameof(ReceiveActionMemberChange));

        void Observe<T>(string notice, string handler)
        {
            // Removed first because this runs again at every map; otherwise the handlers could
            // pile up.
            server.RemoveNoticeObserver(notice, this);
            server.RegisterNoticeObserver(notice, handler, this, typeof(T));
        }
    }

    /// <summary>One that exists already keeps its leader and its members.</summary>
    public void CreateWorldTeam(ulong teamId, long leaderId, ActionItemSimplePb action)
    {
        if (!_worldTeams.TryAdd(teamId, new(teamId, action) { leaderID = leaderId })) return;
        JoinWorldTeam(teamId, leaderId);
    }

    public void JoinWorldTeam(ulong teamId, long memberId)
    {
        if (GetTeam(teamId) is not { } team)
        {
            EngineLog.Warn("JoinWorldTeam??? World team does not exist or is null");
            return;
        }

        // Must come before the new entry is written: LeaveWorldTeam removes the member's entry
        // whatever team it names, and would wipe the new one.
        if (_membersTeams.TryGetValue(memberId, out var before) && before != teamId) LeaveWorldTeam(before, memberId);
        team.JoinTeam(memberId);
        _membersTeams[memberId] = teamId;
        LumoAnalyticService.Instance.LogEvent(LumoAnalyticConsts.WORLD_HOLDHAND_SUCCESS,
            "num", () => $"{team.MemberCount}",
            "map_xy", () => CharacterManager.Instance.GetController().OrNull()?.GetSimplePosition() ?? "");
    }

    public void LeaveWorldTeam(ulong teamId, long memberId)
    {
        if (GetTeam(teamId) is not { } team)
        {
            EngineLog.Warn("LeaveWorldTeam??? World team does not exist");
            return;
        }

        WorldManager.Instance.LostTeam((ulong)memberId, teamId);
        team.LeaveTeam(memberId);
        _membersTeams.Remove(memberId);
        // An empty team must not stay, as GetLastMember takes the last element and would throw on
        // an empty list.
        if (team.MemberCount == 0) _worldTeams.Remove(teamId);
    }

    /// <summary>When a map is left, or its state is told anew.</summary>
    public void ClearWorldTeams()
    {
        // Walks a copy, since Release takes entries out of the dictionary.
        foreach (var (member, team) in _membersTeams.ToArray()) Release(team, member);
        _worldTeams.Clear();
        _membersTeams.Clear();
    }

    public WorldTeamInfo? GetTeam(ulong teamId) => _worldTeams.GetValueOrDefault(teamId);

    /// <summary>
    /// A new list, empty for an unknown team, so callers may keep it while the line changes.
    /// </summary>
    public List<long> GetTeamMembers(ulong teamId) => [.. GetTeam(teamId)?.Members ?? []];

    /// <summary>Whose free hand the next one takes; 0 without a line.</summary>
    public long GetLastMember(ulong teamId) => GetTeam(teamId)?.Members[^1] ?? 0;

    public bool CheckInTeam(long userId, [NotNullWhen(true)] out WorldTeamInfo? team)
    {
        // A user without an entry looks up id 0, so this relies on no team having that id.
        team = GetTeam(_membersTeams.GetValueOrDefault(userId));
        return team != null;
    }

    public bool CheckIsTeamLeader(long userId) => CheckInTeam(userId, out var team) && team.IsLedBy(userId);

    /// <summary>The leader's client walks everybody in the line, and the others follow what it says.</summary>
    public void ReceiveStateSyncLocation(StateSyncActionPushReq push)
    {
        // The sender already walks the line on its own device, so its own push is ignored here.
        if (push.SenderId == CharacterManager.OwnId || GetTeam((ulong)push.TeamId) is not { } team) return;
        if (push.MoveStatus == MoveStatus.Start) team.SetOff();
        foreach (var member in push.MemberLocation)
        {
            // Skips only this entry if the user is not in the line or a vector has not exactly
            // three numbers; the others still move.
            if (!team.Members.Contains(member.UserId) || member is not { Location: [_, _, _], Angle: [_, _, _] })
                continue;
            CharacterManager.Instance.GetController(member.UserId).OrNull()?.movementController.OrNull()
                ?.ControlNetworkCharacter(new()
                {
                    Position = new(member.Location[0], member.Location[1], member.Location[2]),
                    Angle = new(member.Angle[0], member.Angle[1], member.Angle[2]),
                    MoveStatus = push.MoveStatus,
                });
        }
    }

    /// <summary>People have let go, or somebody else leads.</summary>
    public void ReceiveActionMemberChange(ActionMemberChangePushReq push)
    {
        if (GetTeam(push.TeamId) is not { } team)
        {
            EngineLog.Error(
                $"ACTIONMEMBERCHANGE TEAM NOT EXIST {push.TeamId} MEMBERS [{string.Join(",", push.NewestMember)}]");
            return;
        }

        // A copy, because Release shortens the line during the loop below, and those who left must
        // be refreshed too.
        List<long> before = [.. team.Members];
        // The first id is the leader. With [5, 7, 9] before and [7, 9] pushed, 7 leads, 5 is
        // released and all three are refreshed. An empty list keeps leaderID and releases
        // everybody, which drops the team.
        if (push.NewestMember is [var leader, ..])
        {
            // Must run before leaderID is overwritten, as the toast names the old leader. One
            // person left alone causes no toast.
            if (push.NewestMember.Count > 1 && (long)leader != team.leaderID)
                TellOfNewLeader(team.leaderID, (long)leader, before);
            team.leaderID = (long)leader;
        }

        foreach (var member in before.AsEnumerable().Reverse())
        {
            if (!push.NewestMember.Contains((ulong)member)) Release(push.TeamId, member);
        }

        foreach (var member in before) Refresh(member);
    }

    public override string ToString() =>
        $"==================TEAM INFO==================\n{string.Concat(_worldTeams.Values)}";

    static void Refresh(long userId)
    {
        if (CharacterManager.Instance.GetController(userId).OrNull() is { } avatar)
            CharacterManager.Instance.RegisterUpdateCharacter(avatar);
    }

    /// <summary>To those who still hold hands, and wonder who walks them now.</summary>
    static void TellOfNewLeader(long old, long leader, List<long> members)
    {
        // The old leader and users outside the line hear nothing.
        if (CharacterManager.OwnId is not { } own || own == old || !members.Contains(own)) return;
        UIDialogManager.Instance.Toast(own == leader
            ? Locale.GetText(LocaleKey.StatefulMultiManager_ReceiveActionMemberChange_Toast1, Name(old))
            : Locale.GetText(LocaleKey.StatefulMultiManager_ReceiveActionMemberChange_Toast, Name(old), Name(leader)));

        static string Name(long userId) => UserDataManager.Instance.GetData(userId)?.name ?? "";
    }

    void Release(ulong teamId, long memberId)
    {
        // The controller lets go by itself only if somebody is behind, so the last in line needs
        // this call to get its hands and handHoldDistanceRatio back. Without an avatar the
        // membership still ends.
        CharacterManager.Instance.GetController(memberId).OrNull()?.interactionController.OrNull()
            ?.statefulMultiController.OrNull()
            ?.DisconnectFromTeam();
        LeaveWorldTeam(teamId, memberId);
    }
}
