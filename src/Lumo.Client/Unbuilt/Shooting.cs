using Lumo.AssetBundles;

namespace Lumo.Unbuilt;

/// <summary>The tools of a shoot: its modes, effects, stickers, music and the video recorder.</summary>
static class Shooting
{
    static Shooting() => Loop.OnReset(() => SelfieMode = false);

    /// <summary>For `ProduceSelfieButton.selfieMode`.</summary>
    public static bool SelfieMode { get; set; }

    /// <summary>For `ProduceStatusController.M_ProduceType`, which never fails.</summary>
    public static bool SetProduceType(LumoProduceType type) =>
        Missing.Fail("ProduceStatusController.M_ProduceType", type.produceMode);

    /// <summary>For `LocalAssetManager.SetCameraAction`.</summary>
    public static Task<bool> SetCameraAction(ProduceAssetModel model) =>
        Task.FromResult(Missing.Fail("LocalAssetManager.SetCameraAction", model.assetName));

    /// <summary>For `LocalAssetManager.SetNewEffect`.</summary>
    public static Task<bool> SetNewEffect(ProduceAssetModel model) =>
        Task.FromResult(Missing.Fail("LocalAssetManager.SetNewEffect", model.assetName));

    /// <summary>For `LocalAssetManager.SetNewFilter`.</summary>
    public static Task<bool> SetNewFilter(ProduceAssetModel model) =>
        Task.FromResult(Missing.Fail("LocalAssetManager.SetNewFilter", model.assetName));

    /// <summary>For `StickersControl.AddNewSticker`.</summary>
    public static Task<bool> AddNewSticker(ProduceAssetModel model) =>
        Task.FromResult(Missing.Fail("StickersControl.AddNewSticker", model.assetName));

    /// <summary>For `ProduceAudioManager.PreviewMusic`.</summary>
    public static Task<bool> PreviewMusic(ProduceAssetModel model, AssetLoadMode mode) =>
        Task.FromResult(Missing.Fail("ProduceAudioManager.PreviewMusic", model.assetName, mode));

    /// <summary>For `ProduceAudioManager.UseMusic`.</summary>
    public static Task<bool> UseMusic(ProduceAssetModel model, AssetLoadMode mode) =>
        Task.FromResult(Missing.Fail("ProduceAudioManager.UseMusic", model.assetName, mode));

    /// <summary>For `ProduceEffectParticle.ClearEffect`.</summary>
    public static void ClearParticles()
    {
    }

    /// <summary>For `VideoRecorder.StopRecording`.</summary>
    public static Task StopRecording() => Task.CompletedTask;
}
