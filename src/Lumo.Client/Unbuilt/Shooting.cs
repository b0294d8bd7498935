namespace Lumo.Unbuilt;

/// <summary>The modes of a shoot, and the video recorder.</summary>
static class Shooting
{
    static Shooting() => Loop.OnReset(() => SelfieMode = false);

    /// <summary>For `ProduceSelfieButton.selfieMode`.</summary>
    public static bool SelfieMode { get; set; }

    /// <summary>For `ProduceStatusController.M_ProduceType`, which never fails.</summary>
    public static bool SetProduceType(LumoProduceType type) =>
        Missing.Fail("ProduceStatusController.M_ProduceType", type.produceMode);

    /// <summary>For `VideoRecorder.StopRecording`.</summary>
    public static Task StopRecording() => Task.CompletedTask;
}
