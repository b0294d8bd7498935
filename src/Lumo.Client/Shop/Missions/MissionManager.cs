using System.Globalization;
using System.Text.Json.Nodes;
using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.NativeServices;
using static Lumo.App.Mission.MissionStatus;
using static Lumo.App.Mission.MissionTabType;

namespace Lumo.App.Mission;

/// <summary>
/// Knows the missions, how far the user is with them, and how many rewards wait. What counts is the server's word.
/// </summary>
public class MissionManager : Singleton<MissionManager>
{
    const string MISSION_LOGIN_LEGAL_DATE = "loginLegalDate";
    const float ToastSeconds = 3;

    readonly Dictionary<MissionTabType, List<MissionData>> _missionDict = [];
    readonly Dictionary<MissionTabType, string> _missionCover = [];
    readonly Dictionary<MissionTabType, int> _waiting = [];

    /// <summary>How much the user had got when the calendar came: for what they own already, a day brings coins.</summary>
    int _ownedThen;

    static HttpManager Http => HttpManager.Instance;

    static UIDialogManager Dialogs => UIDialogManager.Instance;

    /// <summary>The rewards that wait, as far as is known.</summary>
    public int GetSumCount() => _waiting.Values.Sum();

    public int GetFinishTabCount(MissionTabType tab) => _waiting.GetValueOrDefault(tab);

    public List<MissionData>? GetMissionList(MissionTabType tab) => _missionDict.GetValueOrDefault(tab);

    public string GetMissionCover(MissionTabType tab) => _missionCover.GetValueOrDefault(tab, "");

    /// <summary>
    /// A list is fetched once in a run, the calendar once a month and after purchases. None when it cannot be had; empty
    /// for a tab that has no missions.
    /// </summary>
    public async Task<List<MissionData>?> GetMissionContent(MissionTabType tab)
    {
        if (tab == mission_activity) return [];
        var owned = DataManager.Instance.userOwnedItems.Count;
        if (GetMissionList(tab) is { } known && (tab != mission_login || (IsLegalDate() && owned == _ownedThen))) return known;
        var reply = await Http.GetMissionContent(tab);
        if (!reply.Ok || !HttpManager.TryReadRecord(reply.data, out MissionListReply? list)) return null;
        _missionCover[tab] = list.cover ?? "";
        _missionDict[tab] = [.. (list.missionList ?? list.loginRewardVOList ?? []).Select(entry => Read(tab, entry))
            .Where(mission => mission.awards.Length > 0)];
        if (tab != mission_login) return _missionDict[tab];
        _ownedThen = owned;
        SetLegalDate();
        return _missionDict[tab];
    }

    public async Task GetMissionProgress(MissionTabType tab)
    {
        if (tab == mission_activity || await GetMissionContent(tab) is not { } missions) return;
        var reply = await Http.GetMissionProgress(tab);
        if (!reply.Ok) Dialogs.Toast(reply.error, ToastSeconds);
        else if (tab == mission_login) TakeLoginProgress(reply.data, missions);
        else TakeProgress(tab, reply.data, missions);
    }

    /// <summary>Counts anew. -1 when that is not possible.</summary>
    public async Task<int> GetFinishTotalCount()
    {
        var reply = await Http.GetFinishMissionCount();
        if (!reply.Ok || !HttpManager.TryReadRecord(reply.data, out MissionFinishCount? count)) return -1;
        (_waiting[mission_login], _waiting[mission_daily], _waiting[mission_invite]) =
            (count.loginRewardCount, count.dailyMissionCount, count.inviteMissionCount);
        return GetSumCount();
    }

    /// <summary>Takes the reward of a mission, which then goes to the end of its list.</summary>
    public async Task<ResultWithCodeAndData<string>> ReceiveAwards(MissionTabType tab, int missionId)
    {
        var reply = await Dialogs.WhileLoading(Http.ReceiveMissionRewards(tab, missionId));
        if (!reply.Ok) return reply;
        _waiting[tab] = GetFinishTabCount(tab) - 1;
        if (GetMissionList(tab) is not { } missions || missions.Find(known => known.id == missionId) is not { } mission)
            return reply;

        mission.status = finish_receive;
        missions.Remove(mission);
        missions.Add(mission);
        ShowReceived(
            reply.data, LocaleKey.MissionManager_ReceiveAwards_title, LocaleKey.MissionManager_ReceiveAwards_buttonText);
        return reply;
    }

    /// <summary>Takes the present of a day.</summary>
    public async Task<ResultWithCodeAndData<string>> ReceiveLoginAwards(int loginRewardId)
    {
        var reply = await Dialogs.WhileLoading(Http.ReceiveMissionRewards(mission_login, loginRewardId));
        var day = GetMissionList(mission_login)?.FindIndex(known => known.id == loginRewardId) ?? -1;
        if (!reply.Ok || day < 0) return reply;
        GetMissionList(mission_login)![day].status = finish_today;
        _waiting[mission_login] = 0;
        ShowReceived(reply.data, LocaleKey.MissionManager_ReceiveLoginAwards_title,
            LocaleKey.MissionManager_ReceiveLoginAwards_buttonText);
        LumoAnalyticService.Instance.LogEvent(
            LumoAnalyticConsts.MISSION_LOGIN_COUNT, "onclick_checkin", () => $"{day + 1}");
        return reply;
    }

    /// <summary>What can be claimed comes first, what has been claimed last.</summary>
    public void SortMissionList(MissionTabType tab)
    {
        if (GetMissionList(tab) is not { } missions) return;
        var (front, back) = (0, missions.Count - 1);
        for (var i = 0; i <= back;)
        {
            if (missions[i].status == finish_receive)
            {
                Swap(i, back--);
                continue;
            }

            if (missions[i].status == finish_unReceive) Swap(i, front++);
            i++;
        }

        void Swap(int a, int b) => (missions[a], missions[b]) = (missions[b], missions[a]);
    }

    /// <summary>The calendar that is known is that of this month.</summary>
    public bool IsLegalDate()
    {
        var now = ServerMetaData.Current.GetCurrentServerLocalDateTime();
        return Prefs.Text(MISSION_LOGIN_LEGAL_DATE).Split('-') is [var year, var month, _]
            && int.TryParse(year, CultureInfo.InvariantCulture, out var y)
            && int.TryParse(month, CultureInfo.InvariantCulture, out var m)
            && (y, m).CompareTo((now.Year, now.Month)) >= 0;
    }

    public void SetLegalDate()
    {
        var now = ServerMetaData.Current.GetCurrentServerLocalDateTime();
        Prefs.Set(MISSION_LOGIN_LEGAL_DATE, $"{now.Year}-{now.Month}-{now.Day}");
    }

    /// <summary>For a sign-out: whoever comes next begins with nothing.</summary>
    public void ResetMissionData()
    {
        Prefs.Delete(MISSION_LOGIN_LEGAL_DATE);
        _missionDict.Clear();
        _waiting.Clear();
    }

    static MissionData Read(MissionTabType tab, MissionListReply.Entry entry)
    {
        var account = DataManager.Instance;
        var rewards = account.ParsePayloadList(entry.rewardPayload);
        return new()
        {
            type = tab, id = entry.id, describe = entry.description ?? "", awardsThumbnail = entry.thumbnail ?? "",
            currentCount = entry.condition.setSize, totalCount = entry.condition.finalSetSize,
            awards = account.GetDisplayItemsFromPayloadListResult(rewards, entry.payloadThumbnailIndex) ?? [],
        };
    }

    static void ShowReceived(string? reply, string title, string button)
    {
        if (!HttpManager.TryReadRecord(reply, out JsonObject? reward)) return;
        var items = DataManager.Instance.GetDisplayItemsFromPurchaseResultV1(reward["payloadList"] as JsonArray);
        Dialogs.ShowGetItemDialog(Locale.GetText(title), Locale.GetText(button), items, null);
    }

    /// <summary>Of two records the first says what is behind the user, the second what comes next.</summary>
    void TakeLoginProgress(string? reply, List<MissionData> days)
    {
        LoginProgress[]? records;
        if (reply?.TrimStart().StartsWith('[') != true)
            records = HttpManager.TryReadRecord(reply, out LoginProgress? one) ? [one] : [];
        else if (!HttpManager.TryReadRecord(reply, out records)) return;
        if (records.Length is 0 or > 2) return;

        foreach (var day in days)
        {
            var isOpen = records.Any(record =>
                record.loginRewardId == day.id && record.availableStatus == LoginProgress.Available);
            day.status = day.id < records[0].loginRewardId ? finish_receive : isOpen ? finish_unReceive : unFinish;
        }

        _waiting[mission_login] = days.Count(day => day.status == finish_unReceive);
    }

    /// <summary>A mission that the server no longer names has been claimed.</summary>
    void TakeProgress(MissionTabType tab, string? reply, List<MissionData> missions)
    {
        if (!HttpManager.TryReadRecord(reply, out DailyPrograss[]? records)) return;
        foreach (var mission in missions)
        {
            var progress = Array.Find(records, record => record.missionId == mission.id);
            (mission.status, mission.currentCount, mission.totalCount) = progress == null
                ? (finish_receive, mission.totalCount, mission.totalCount)
                : (progress.status, progress.operation.setSize, progress.operation.finalSetSize);
        }

        _waiting[tab] = missions.Count(mission => mission.status == finish_unReceive);
        SortMissionList(tab);
    }
}
