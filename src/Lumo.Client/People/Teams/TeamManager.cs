using Lumo.App.Data;
using Lumo.App.Panel;

namespace Lumo.App.Team;

public enum TeamLeftReason { normal, kicked, network }

public class Teamate
{
    public UserInformation user;
    public bool isLeader;
}

/// <summary>Friends who want to shoot together. Whoever hears of the membership sets the fields, then tells it here.</summary>
public class TeamManager : Singleton<TeamManager>
{
    /// <summary>0 or less without a team.</summary>
    public long teamId = -1;

    /// <summary>In the server's order, the user included.</summary>
    public List<Teamate> teamates = [];

    /// <summary>The user id.</summary>
    public long teamLeader;

    public event Action? OnTeammateChangeCall;

    public bool InTeam => teamId > 0;

    public bool IsLeader => teamLeader == DataManager.Instance.userInfo?.id;

    /// <summary>A team of one counts as none.</summary>
    public bool CheckDisplayTeam => InTeam && teamates.Count > 1;

    public List<string> TeamMambers => teamates.ConvertAll(mate => mate.user.name);

    public void LeftTeam() => HttpManager.Instance.LeftTeam(teamId).Forget();

    /// <summary>Only the leader may take somebody out.</summary>
    public async Task<ResultWithCodeAndData<bool>> KickPlayer(long id)
    {
        var refusal = !InTeam ? LocaleKey.TeamManager_KickPlayer_result_error
            : !IsLeader ? LocaleKey.TeamManager_KickPlayer_result_error1 : null;
        return refusal == null
            ? await HttpManager.Instance.KickTeamMamber(teamId, id)
            : new() { code = "-1", error = Locale.GetText(refusal) };
    }

    public void OnJoinTeam() => FollowLeader();

    public void OnJoinTeamFailed() => Say(LocaleKey.TeamManager_OnJoinTeamFailed_Toast);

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
        if (reason == TeamLeftReason.kicked) Say(LocaleKey.TeamManager_OnPlayerLeftTeam_Toast, $"{id}");
        TellChange();
    }

    public void OnTeamLeaderSwitch(UserInformation leader)
    {
        Say(LocaleKey.TeamManager_OnTeamLeaderSwitch_Toast, leader.name);
        FollowLeader();
    }

    static void Say(string key, string name = "") => UIDialogManager.Instance.Toast(Locale.GetText(key, name));

    /// <summary>The leader goes where they are followed.</summary>
    void FollowLeader()
    {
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
        network.teamMambers = CheckDisplayTeam ? teamates.ConvertAll(mate => $"{mate.user.id}") : [];
        network.IsLedByTeam = CheckDisplayTeam && !IsLeader;
    }
}
