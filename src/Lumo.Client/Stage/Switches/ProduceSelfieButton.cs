using Lumo.Character;
using static Lumo.CameraDirector;

namespace Lumo.App;

/// <summary>
/// Puts the camera into the avatar's hand, and back: then shot and motion are as they were. It shows while face capture
/// runs, and hides the buttons that make no sense meanwhile.
/// </summary>
public class ProduceSelfieButton : Component
{
    /// <summary>Counts as the camera shot while a selfie is taken.</summary>
    public const string SELFIE_CAMERA_ASSET = "shot_00058_program_selfie";

    const string Template = "CameraAction/Selfie";
    const float AppearSeconds = 1, RestSeconds = 0.2f;

    public Image checkOn, checkOff;
    public Button bigHeadButton, faceCatchButton;

    readonly ButtonGrowth _growth = new();
    Button[] _influences = [];
    SceneObject? _selfieCameraGO;
    FlipCamera? _flipCamera;
    string _lastCameraAction = "";
    string? _lastCharacterAction;
    IClipCombination? _lastCombination;
    bool _selfieStarted, _leaves;

    public bool IsOn
    {
        get;
        set
        {
            field = value;
            checkOn.Object.Active = value;
            checkOff.Object.Active = !value;
        }
    }

    public bool IsShowing => Object.Active && !_leaves;

    static CameraController Stage => LocalAssetManager.Instance.M_Camera!;

    static LumoCharaCon Own => CharacterManager.Instance.GetController()!;

    /// <summary>A selfie is being taken.</summary>
    public static bool selfieMode() => OwnFaceCapture.ForSelfie;

    public void Init(Button[] influences) => _influences = influences;

    public void Show()
    {
        if (IsShowing) return;
        (Object.Active, _leaves) = (true, false);
        IsOn = selfieMode();
        bigHeadButton.Node.LocalScale = Vector3.UnitZ;
        _growth.Show(AppearSeconds, [bigHeadButton]);
        if (IsOn) _growth.Hide(_influences);
    }

    public void Hide()
    {
        if (!IsShowing) return;
        _leaves = true;
        _growth.Hide([bigHeadButton], () => Object.Active = false);
        if (IsOn) DestroySelf();
        IsOn = false;
        RestoreLastStatus().Forget();
        _growth.Show(0, _influences);
    }

    public async Task SwitchSelfieMode()
    {
        faceCatchButton.Interactable = bigHeadButton.Interactable = false;
        try
        {
            if (IsOn)
            {
                DestroySelf();
                IsOn = false;
                await RestoreLastStatus();
                _growth.Show(0, _influences);
            }
            else
            {
                IsOn = true;
                await Begin();
                _growth.Hide(_influences);
            }

            await Wait.Seconds(RestSeconds);
        }
        finally
        {
            faceCatchButton.Interactable = bigHeadButton.Interactable = true;
        }
    }

    public void SaveLastStatus()
    {
        _lastCameraAction = Stage.CurrentCameraAnim;
        _lastCharacterAction = Own.animationController.OrNull()?.CurrentAnimationAssetName;
        _lastCombination = Own.animationController.OrNull()?.Combination;
        _selfieStarted = true;
    }

    public async Task RestoreLastStatus()
    {
        if (!_selfieStarted) return;
        var motions = CharacterManager.Instance.GetController().OrNull()?.animationController;
        if (motions && _lastCombination != null) await _lastCombination.PlayAgain();
        else if (motions) await motions.SetAnimation(_lastCharacterAction, silent: true);
        await Stage.SetNewAction(_lastCameraAction);
        _selfieStarted = false;
    }

    /// <summary>Takes the camera out of the avatar's hand. Harmless when it is not there.</summary>
    public void DestroySelf()
    {
        DestroyNow(_selfieCameraGO);
        DestroyNow(_flipCamera);
    }

    protected override void OnStarted() => bigHeadButton.Clicked.Add(SwitchSelfieMode);

    protected override void OnDestroyed() => DestroySelf();

    async Task Begin()
    {
        SaveLastStatus();

        // A camera that is led by the device, too, gives back what it has changed before this one changes it.
        Stage.ClearCameraActions();
        Own.animationController.OrNull()?.ReturnDefault(true);
        await Wait.FrameEnd();
        await Wait.FrameEnd();
        _flipCamera = App.Instance.mainCamera.Add<FlipCamera>();
        _flipCamera.flipX = true;
        _selfieCameraGO = Copy(Assets.Load<SceneObject>(Template)!, Own.Node);
        CameraDirector.Instance.SetCameraStatus(CameraStatus.Free, 0);
        ProduceStatusController.Instance.produceSelfieButton = this;
        Stage.PlayAnimation(_selfieCameraGO.InChildren<SelfieFreeCameraController>(), SELFIE_CAMERA_ASSET);
    }
}
