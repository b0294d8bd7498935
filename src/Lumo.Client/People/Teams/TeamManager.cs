/*
 * Keeps the user's team as the server tells it and passes changes on to the screen, the network
 * and listeners. Hear replaces the whole state, compares it with the one before and calls the
 * On... methods for what differs. These toast, and mostly end in TellChange, which first sets the
 * network's member list and then raises OnTeammateChangeCall. Leaving and kicking only send
 * requests; the fields follow with the next news that Hear gets.
 */
using Com.Orvin.Protobuf.Team;
using Lumo.App.Data;
using Lumo.App.Panel;

namespace Lumo.App.Team;

public enum TeamLeftReason { normal, kicked, network }

public class Teamate
{
    public UserInformation user;
    public bool isLeader;
}

/// <summary>Friends who want to shoot together. The server tells the whole membership; what is new in it is announced.</summary>
public class TeamManager : Singleton<TeamManager>
{
    /// <summary>0 or less without a team.</summary>
    public long teamId = -1;

    /// <summary>In the server's order, the user included.</summary>
    public List<Teamate> teamates = [];

    /// <summary>The user id.</summary>
    public long teamLeader;

    /// <summary>Members and those who are asked, whom nobody can ask.</summary>
    List<long> _taken = [];

    public event Action? OnTeammateChangeCall;

    public bool InTeam => teamId > 0;

    /// <summary>
    /// InTeam has to be asked too: with nobody signed in and no team, both ids are 0 and would
    /// match.
    /// </summary>
    public bool IsLeader => InTeam && teamLeader == OwnId;

    /// <summary>A team of one counts as none.</summary>
    public bool CheckDisplayTeam => InTeam && teamates.Count > 1;

    public List<string> TeamMambers => teamates.ConvertAll(mate => mate.user.name);

    static long OwnId => DataManager.Instance.userInfo?.id ?? 0;

    /// <summary>Also after a restart and a lost connection, when most of it is known already.</summary>
    public void Hear(TeamPushReq news)
    {
        // The state before is kept for the comparisons below. The first member is the leader;
        // without a team id or members, the ids become -1 and 0.
        var (team, leader, before) = (teamId, teamLeader, teamates);
        (teamId, teamLeader) = news.TeamId > 0 && news.Member is [var first, ..] ? (news.TeamId, first.UserId) : (-1, 0);
        teamates = [.. news.Member.Select(TeamateOf)];
        var taken = _taken;
        // Needs the new teamates, so it comes after them. The loop runs over old and new ids
        // together, to open again whoever dropped out: with 5 and 7 taken before and 7 and 9 now,
        // 5 gets 1, while 7 and 9 get 0.
        _taken = [.. news.Invited, .. teamates.ConvertAll(mate => mate.user.id)];
        foreach (var id in taken.Union(_taken))
            UserDataManager.Instance.UpdateData(new() { id = id, canInvite = _taken.Contains(id) ? 0 : 1 });
        if (!InTeam)
        {
            // Only if there was a team before; repeated news of having none announces nothing.
            if (team > 0) OnLeftTeam(ReasonOf(OwnId));
        }
        else if (team != teamId) OnJoinTeam();
        else
        {
            // Members are compared only within the same team. If 1, 2, 3 become 2, 3, 4, then 1
            // has left, 4 has joined and 2 is the new leader.
            foreach (var gone in before.ExceptBy(teamates.ConvertAll(mate => mate.user.id), mate => mate.user.id))
                OnPlayerLeftTeam(gone.user.id, ReasonOf(gone.user.id));
            foreach (var mate in teamates.ExceptBy(before.ConvertAll(mate => mate.user.id), mate => mate.user.id))
                OnPlayerJoinTeam(mate.user);
            // When only the user remains, no new leader is announced.
            if (leader != teamLeader && CheckDisplayTeam) OnTeamLeaderSwitch(teamates[0].user);
        }

        // Runs for unchanged news too, so following starts again after a restart, and listeners
        // hear of each push at least once.
        if (InTeam) FollowLeader();
        else TellChange();

        // The news names one member as sent away; anybody else who is missing has left normally.
        TeamLeftReason ReasonOf(long member) => member == news.SentAway ? TeamLeftReason.kicked : TeamLeftReason.normal;
    }

    /// <summary>The account is signed out.</summary>
    public void Forget()
    {
        (teamId, teamLeader, teamates, _taken) = (-1, 0, [], []);
        // If an invitation was heard, this drops it and forgets its id, so that the same one can
        // be shown after the next sign-in.
        InviteManager.Instance.Hear(null);
        OnLeftTeam(TeamLeftReason.normal);
    }

    public void LeftTeam() => HttpManager.Instance.LeftTeam(teamId).Forget();

    /// <summary>Only the leader may take somebody out.</summary>
    public async Task<ResultWithCodeAndData<bool>> KickPlayer(long id)
    {
        // A refusal sends nothing and comes back in the type of a server answer, with its text in
        // error.
        var refusal = !InTeam ? LocaleKey.TeamManager_KickPlayer_result_error
            : !IsLeader ? LocaleKey.TeamManager_KickPlayer_result_error1 : null;
        return refusal == null
            ? await HttpManager.Instance.KickTeamMamber(teamId, id)
            : new() { code = "-1", error = Locale.GetText(refusal) };
    }

    /// <summary>A team of one has only been made for an invitation.</summary>
    public void OnJoinTeam()
    {
        if (CheckDisplayTeam && !IsLeader) Say("TeamInvitePopupPanel/Template/joined", teamates[0].user.name);
        FollowLeader();
    }

    public void OnJoinTeamFailed() => Say(LocaleKey.TeamManager_OnJoinTeamFailed_Toast);

    /// <summary>
    /// Expects the fields to be without a team already, as ReserveForTeam reads them. Only a kick
    /// is toasted and raises the event here; Hear raises it in any case afterwards.
    /// </summary>
    public void OnLeftTeam(TeamLeftReason reason)
    {
        LumoNetworkManager.Instance.StopFollowTeamLeader();
        ReserveForTeam();
        if (reason != TeamLeftReason.kicked) return;
        Say(LocaleKey.TeamManager_OnLeftTeam_Toast);
        OnTeammateChangeCall?.Invoke();
    }

    public void OnPlayerJoinTeam(UserInformation member)
    {
        Say(LocaleKey.TeamManager_OnPlayerJoinTeam_Toast, member.name);
        TellChange();
    }

    public void OnPlayerLeftTeam(long id, TeamLeftReason reason)
    {
        // The member is gone from teamates by now, so the name comes from the user data, where
        // TeamateOf wrote it; empty if it is unknown.
        var name = UserDataManager.Instance.GetData(id)?.name ?? "";
        if (reason == TeamLeftReason.kicked) Say(LocaleKey.TeamManager_OnPlayerLeftTeam_Toast, $"{id}", name);
        TellChange();
    }

    public void OnTeamLeaderSwitch(UserInformation leader)
    {
        Say(LocaleKey.TeamManager_OnTeamLeaderSwitch_Toast, leader.name);
        FollowLeader();
    }

    /// <summary>
    /// The place is the index in the server's list, so 0 marks the same member whom Hear takes as
    /// leader.
    /// </summary>
    static Teamate TeamateOf(TeamMember member, int place)
    {
        UserDataManager.Instance.UpdateData(new()
        {
            id = member.UserId, name = member.Name, avatar = member.Avatar, onlineStatus = member.OnlineStatus
        });
        var user = new UserInformation
        {
            id = member.UserId, name = member.Name, avatar = member.Avatar, onlineStatus = member.OnlineStatus
        };
        return new() { user = user, isLeader = place == 0 };
    }

    static void Say(string key, string name = "", string more = "") =>
        UIDialogManager.Instance.Toast(Locale.GetText(key, name, more));

    /// <summary>The leader goes where they are followed.</summary>
    void FollowLeader()
    {
        // A leader must not follow their own id, and a team of one has its only member as leader.
        if (IsLeader) LumoNetworkManager.Instance.StopFollowTeamLeader();
        else LumoNetworkManager.Instance.StartFollowTeamLeader($"{teamLeader}");
        TellChange();
    }

    void TellChange()
    {
        ReserveForTeam();
        OnTeammateChangeCall?.Invoke();
    }

    /// <summary>Strangers who are found to shoot with come to the whole team.</summary>
    void ReserveForTeam()
    {
        var network = LumoNetworkManager.Instance;
        // Ids go as text. A team of one reserves nobody, and the leader is not led.
        network.teamMambers = CheckDisplayTeam ? teamates.ConvertAll(mate => $"{mate.user.id}") : [];
        network.IsLedByTeam = CheckDisplayTeam && !IsLeader;
    }
}
