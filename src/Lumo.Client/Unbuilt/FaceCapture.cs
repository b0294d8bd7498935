using Lumo.Character;

namespace Lumo.Unbuilt;

/// <summary>Tracking the user's face, and passing its samples on to avatars.</summary>
static class FaceCapture
{
    static FaceCapture() => Loop.OnReset(() => UseFaceCatch = false);

    /// <summary>For the flag `UseFaceCatch` of `RoomManager.ProduceStatus`.</summary>
    public static bool UseFaceCatch { get; set; }

    /// <summary>For `LumoFaceCapture.GetTracking`.</summary>
    public static bool Tracking => Faces.Source.Tracking;

    /// <summary>For `LumoFaceCapture.ReleaseFaceTracker`.</summary>
    public static void ReleaseFaceTracker()
    {
    }

    /// <summary>For `FaceCatchDataSource.SetFaceData`, which succeeds also without that room player's avatar.</summary>
    public static bool SetFaceData(long userId, FaceDetection.BlendShapeData sample) =>
        Missing.Fail("FaceCatchDataSource.SetFaceData", userId, sample.time);

    /// <summary>
    /// For `FaceCatchDataSource.M_FaceCatchState` and, unless none, the driver's preset, which never fails.
    /// </summary>
    public static bool SetFaceCatchState(long userId, FaceCatchState state, FaceCatchDriverType driver) =>
        Missing.Fail("FaceCatchDataSource.M_FaceCatchState", userId, state, driver);
}
