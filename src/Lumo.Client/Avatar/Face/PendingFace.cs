namespace Lumo.Character;

/// <summary>What faces ask of classes that do not exist yet. Each goes when its class comes.</summary>
static class PendingFace
{
    static PendingFace() => Loop.OnReset(() => UseFaceCatch = SelfieMode = false);

    /// <summary>For the flag `UseFaceCatch` of `RoomManager.ProduceStatus`.</summary>
    public static bool UseFaceCatch { get; set; }

    /// <summary>For `ProduceSelfieButton.selfieMode`.</summary>
    public static bool SelfieMode { get; set; }

    /// <summary>For `LumoFaceCapture.GetTracking`.</summary>
    public static bool Tracking => Faces.Source.Tracking;
}
