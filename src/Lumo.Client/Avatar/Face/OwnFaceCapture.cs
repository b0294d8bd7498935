namespace Lumo.Character;

/// <summary>What the faces on the stage have to know of the user's own face capture.</summary>
public static class OwnFaceCapture
{
    static OwnFaceCapture() => Loop.OnReset(() => InUse = ForSelfie = false);

    /// <summary>The shoot uses it, so nobody blinks or looks about by himself.</summary>
    public static bool InUse { get; set; }

    /// <summary>The selfie camera plays, which is turned with the device.</summary>
    public static bool ForSelfie { get; set; }
}
