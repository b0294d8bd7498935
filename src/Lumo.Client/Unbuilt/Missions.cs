namespace Lumo.Unbuilt;

/// <summary>Missions and their rewards.</summary>
static class Missions
{
    /// <summary>For `MissionManager.GetSumCount`.</summary>
    public static int FinishedMissions => 0;

    /// <summary>For `MissionManager.GetFinishTotalCount`.</summary>
    public static Task<int> FetchFinishedMissions() => Task.FromResult(-1);

    /// <summary>For `MissionManager.GetMissionProgress` of the login tab.</summary>
    public static Task GetLoginMissionProgress() => Task.CompletedTask;

    /// <summary>For `MissionManager.ResetMissionData`.</summary>
    public static void ResetMissions()
    {
    }
}
