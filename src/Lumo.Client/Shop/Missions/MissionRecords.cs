using System.Text.Json.Nodes;
using Lumo.App.Data;

namespace Lumo.App.Mission;

public enum MissionStatus
{
    unFinish,

    /// <summary>Done, and its reward waits.</summary>
    finish_unReceive,

    finish_receive,

    /// <summary>A day of the calendar whose present has just been taken.</summary>
    finish_today,
}

/// <summary>A mission, or a day of the calendar.</summary>
public class MissionData
{
    public MissionTabType type;
    public int id;
    public string describe = "";
    public int currentCount, totalCount;
    public MissionStatus status;
    public DataManager.UserItemDisplay[] awards = [];

    /// <summary>The day's own picture, if it has one.</summary>
    public string awardsThumbnail = "";
}

/// <summary>A list of missions as the server sends it.</summary>
sealed class MissionListReply
{
    public string? cover;
    public List<Entry>? missionList, loginRewardVOList;

    internal sealed class Entry
    {
        public int id;
        public string? description, payloadThumbnailIndex, thumbnail;
        public MissionSteps condition = new();
        public JsonArray? rewardPayload;
    }
}

sealed class MissionSteps
{
    public int setSize, finalSetSize;
}

/// <summary>How far somebody is with one mission.</summary>
sealed class DailyPrograss
{
    public int missionId;
    public MissionSteps operation = new();
    public MissionStatus status;
}

/// <summary>The next day of the calendar.</summary>
sealed class LoginProgress
{
    public const int Available = 1;

    public int loginRewardId, availableStatus;
}

/// <summary>How many rewards wait.</summary>
sealed class MissionFinishCount
{
    public int sumCount, loginRewardCount, dailyMissionCount, inviteMissionCount;
}
