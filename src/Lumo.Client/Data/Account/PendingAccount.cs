namespace Lumo;

/// <summary>Calls from the account into classes that do not exist yet. Each goes when its class comes.</summary>
static class PendingAccount
{
    /// <summary>For `MissionManager.ResetMissionData`.</summary>
    public static void ResetMissions()
    {
    }

    /// <summary>For `MissionManager.GetMissionProgress` of the login tab.</summary>
    public static Task GetLoginMissionProgress() => Task.CompletedTask;

    /// <summary>For `LumoNetworkManager.QuitRoom` when in a room, then `WorldManager.Clear`.</summary>
    public static Task LeaveRoomAndWorld() => Task.CompletedTask;

    /// <summary>For setting `RoomManager.rootRoom` to none.</summary>
    public static void ForgetRootRoom()
    {
    }
}
