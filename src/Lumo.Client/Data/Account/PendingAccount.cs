namespace Lumo;

/// <summary>Calls from the account into classes that do not exist yet. Each goes when its class comes.</summary>
static class PendingAccount
{
    /// <summary>For `LumoSignInService.SignOut`.</summary>
    public static void SignOutOfProvider()
    {
    }

    /// <summary>For `MissionManager.ResetMissionData`.</summary>
    public static void ResetMissions()
    {
    }

    /// <summary>For `MissionManager.GetMissionProgress` of the login tab.</summary>
    public static Task GetLoginMissionProgress() => Task.CompletedTask;

    /// <summary>For `LumoNetworkManager.QuitRoom` when in a room, then `WorldManager.Clear`.</summary>
    public static Task LeaveRoomAndWorld() => Task.CompletedTask;

    /// <summary>
    /// For `CameraDirector.SetCameraStatus` (default, 0.3 s, position not kept), `RoomManager.rootRoom` set to none,
    /// and `BackgroundChangeControl.ReturnDefault` with light.
    /// </summary>
    public static Task RestoreStage() => Task.CompletedTask;

    /// <summary>
    /// For `CameraController.TakePhoto` of `Head`, `Half` and `WholeWhite`, saved: their files, with the textures
    /// released. None when the camera gave no picture.
    /// </summary>
    public static Task<string[]?> PhotographOwnAvatar() => Task.FromResult<string[]?>(null);
}
