using Lumo.AssetBundles;
using Lumo.Character;

namespace Lumo.App.Command;

/// <summary>
/// Calls from the commands into classes that do not exist yet. Each logs what was asked and fails; it goes when its
/// class comes.
/// </summary>
static class PendingCommands
{
    /// <summary>For `RoomManager.InRoom`.</summary>
    public static bool InRoom => false;

    /// <summary>The real answer is 1, with the live object or the report as its data.</summary>
    public static LumoCommandResult Query(string subject) => LumoCommandResult.Of(Missing(subject));

    /// <summary>Loads silently; false without that room player or their avatar.</summary>
    public static Task<bool> SetAnimation(long userId, string? asset) =>
        Task.FromResult(Missing("CharacterAnimationController.SetAnimation", userId, asset));

    public static Task<bool> SetCameraAction(ProduceAssetModel model) =>
        Task.FromResult(Missing("LocalAssetManager.SetCameraAction", model.assetName));

    public static Task<bool> SetNewEffect(ProduceAssetModel model) =>
        Task.FromResult(Missing("LocalAssetManager.SetNewEffect", model.assetName));

    public static Task<bool> SetNewFilter(ProduceAssetModel model) =>
        Task.FromResult(Missing("LocalAssetManager.SetNewFilter", model.assetName));

    public static Task<bool> AddNewSticker(ProduceAssetModel model) =>
        Task.FromResult(Missing("StickersControl.AddNewSticker", model.assetName));

    public static Task<bool> PreviewMusic(ProduceAssetModel model, AssetLoadMode mode) =>
        Task.FromResult(Missing("ProduceAudioManager.PreviewMusic", model.assetName, mode));

    public static Task<bool> UseMusic(ProduceAssetModel model, AssetLoadMode mode) =>
        Task.FromResult(Missing("ProduceAudioManager.UseMusic", model.assetName, mode));

    /// <summary>True also without that room player or their avatar.</summary>
    public static bool SetFaceData(long userId, FaceDetection.BlendShapeData sample) =>
        Missing("FaceCatchDataSource.SetFaceData", userId, sample.time);

    /// <summary>Any state but none also loads the driver's preset. True also without that room player.</summary>
    public static bool SetFaceCatchState(long userId, FaceCatchState state, FaceCatchDriverType driver) =>
        Missing("FaceCatchDataSource.M_FaceCatchState", userId, state, driver);

    /// <summary>False without an avatar.</summary>
    public static bool SetLoopState(long userId, bool loops) =>
        Missing("CharacterAnimationController.SetLoopState", userId, loops);

    /// <summary>True also without an avatar.</summary>
    public static bool ControlNetworkCharacter(long userId, NetworkCharacterData placement) =>
        Missing("CharacterMovementController.ControlNetworkCharacter", userId, placement.Position.X,
            placement.MoveStatus);

    /// <summary>True without that room player, false for one without an avatar.</summary>
    public static bool UpdateSelfieActions(long userId, CharacherSelfieInfo pose) =>
        Missing("CharacterMovementController.UpdateSelfieActions", userId, pose.rotation.W);

    /// <summary>At the manager's own chat point; always true.</summary>
    public static bool Speak(long userId, string text) =>
        Missing("CharacterBubbleManager.Speak", userId, text.Length);

    /// <summary>Always true.</summary>
    public static bool PrepareSpeak(long userId, bool typing) =>
        Missing("CharacterBubbleManager.PrepareSpeak", userId, typing);

    /// <summary>Always true.</summary>
    public static bool SetProduceType(LumoProduceType type) =>
        Missing("ProduceStatusController.M_ProduceType", type.produceMode);

    /// <summary>Always true.</summary>
    public static bool ToNextStates(string panel) =>
        Missing("StepStateMachine.ToNextStates", panel);

    /// <summary>With an empty state name, not awaited; always true.</summary>
    public static bool ToLastStates(string panel) =>
        Missing("StepStateMachine.ToLastStates", panel);

    /// <summary>Adds the handler, and sets `firstPerson` of a normal element. True also without the element.</summary>
    public static bool OnInteractionBegin(ulong elementId, Action handler) =>
        Missing("MapElementComponent.OnInteractionBegin", elementId);

    /// <summary>Adds the handler. True also without the element.</summary>
    public static bool OnInteractionEnd(ulong elementId, Action handler) =>
        Missing("MapElementComponent.OnInteractionEnd", elementId);

    static bool Missing(string operation, params object?[] arguments)
    {
        EngineLog.Warn($"Not available: {operation}({string.Join(", ", arguments)})");
        return false;
    }
}
