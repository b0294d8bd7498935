/*
 * Builds the requests that list missions, read their progress and claim their rewards. The three
 * methods that take a tab switch on it, because each tab has its own path and form fields. Claims
 * are Booked and logged with status and body, whereas the progress calls are plain reads.
 */
using Lumo.App.Data;
using Lumo.App.Mission;
using static Lumo.ApiRequest;

namespace Lumo;

// Missions and their rewards. A tab that has no path for an operation gives "E_2" without a request.
public partial class HttpManager
{
    /// <summary>
    /// Sent as "type" for the invite tab, both for its list and its progress. It is the server's
    /// number and not that of MissionTabType.mission_invite, which is 4.
    /// </summary>
    const int InviteMissions = 8;

    /// <summary>
    /// The activity tab falls through to BadArgument here and in the two methods below.
    /// </summary>
    public Task<ResultWithCodeAndData<string>> GetMissionContent(MissionTabType type) => type switch
    {
        MissionTabType.mission_login => Post("mission/login/list/v2", ("key", "value")).LogBody().AsText(),
        MissionTabType.mission_daily => Post("mission/daily/list/v2", ("key", "value")).LogBody().AsText(),
        MissionTabType.mission_invite =>
            Post("mission/type/list", ("type", InviteMissions), ("key", "value")).LogBody().AsText(),
        _ => BadArgument<string>()
    };

    /// <summary>
    /// Must cover the same tabs as GetMissionContent, or a list would show without its progress.
    /// </summary>
    public Task<ResultWithCodeAndData<string>> GetMissionProgress(MissionTabType type) => type switch
    {
        MissionTabType.mission_login => Post("mission/login/progress").AsText(),
        MissionTabType.mission_daily => Post("mission/daily/list/progress").AsText(),
        MissionTabType.mission_invite => Post("mission/type/list/progress", ("type", InviteMissions)).AsText(),
        _ => BadArgument<string>()
    };

    /// <summary>
    /// The meaning of id depends on the tab: it goes out as "loginRewardId" for the login tab and
    /// as "missionId" for the daily one. The invite tab can be listed but not claimed here.
    /// </summary>
    public Task<ResultWithCodeAndData<string>> ReceiveMissionRewards(MissionTabType type, int id) => type switch
    {
        MissionTabType.mission_login =>
            Post("mission/login/get/v2", ("loginRewardId", id)).Booked().LogStatus().LogBody().AsText(),
        MissionTabType.mission_daily =>
            Post("mission/daily/get/v2", ("missionId", id)).Booked().LogStatus().LogBody().AsText(),
        _ => BadArgument<string>()
    };

    /// <summary>How many rewards wait to be claimed.</summary>
    public Task<ResultWithCodeAndData<string>> GetFinishMissionCount() => Post("mission/notification").AsText();
}
