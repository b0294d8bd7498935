using Lumo.App;
using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.NativeServices;

namespace Lumo;

/// <summary>The stage of somebody who shoots alone.</summary>
public class ProduceSinglePanel : BasePanel
{
    const float BlendSeconds = 0.3f, StillSeconds = 0.3f, RowShift = 400;

    public Button backgroundButton, actionButton, cameraButton, effectButton, musicButton;
    public Button photoButton, shortvideoButton, advanceButton, doProduceButton;
    public Button inviteFriendsButton, exitButton, panelMaskButton, settingButton;
    public Image centerImage, lowShadow;
    public ProduceFaceCatchButton facecatchButton;
    public RectNode functions, sidePanel, settingBG;
    public RowGroup layoutGroup;
    public SceneObject bottomPanel;
    public Color photoColor, shortVideoColor, advanceColor;

    readonly SlidingPieces _pieces = new();
    SideSheet _settings;

    /// <summary>The next showing begins the stage anew, since its last picture has been taken.</summary>
    bool _photoFlag;

    bool _isPhoto, _shouldExit, _jumpBackKeyCondition;

    static ProduceStatusController Status => ProduceStatusController.Instance;

    static RoomManager Rooms => RoomManager.Instance;

    public override void OnLoad(object? data)
    {
        LumoAnalyticService.Instance.LogEvent(
            LumoAnalyticConsts.PRODUCE_PANEL_OPEN, "user_id", () => $"{DataManager.Instance.userInfo?.id}");
        BackgroundChangeControl.Instance.ChangeDefaultLightRole();
        _pieces.Add(sidePanel, UIObjectAnimationHelper.Right);
        _pieces.Add(functions, UIObjectAnimationHelper.Left);
        _pieces.Add(settingButton, UIObjectAnimationHelper.Left);
        _settings = new(settingButton, panelMaskButton, settingBG);

        exitButton.Clicked.Add(Leave);
        Opens(inviteFriendsButton, ScreenName.FreedomShootInviteFriendsPanel);
        Chooses(backgroundButton, "background", ScreenName.BackgroundPanel);
        Chooses(actionButton, "actions", ScreenName.MotionPanel);
        Chooses(cameraButton, "camera", ScreenName.ShotPanel);
        Chooses(effectButton, "effect", ScreenName.EffectPanel);
        Chooses(musicButton, "music", ScreenName.MusicPanel);
        doProduceButton.Clicked.Add(Produce);

        // In a selfie the camera is in the avatar's hand.
        facecatchButton.Init([cameraButton, actionButton]);
        var modes = new ProduceModes(layoutGroup, centerImage);
        var config = new ProducePanelConfig();
        modes.Changed += mode => musicButton.Object.Active = config.Offers(mode, "music");
        modes.Add(photoButton, new(false, ProduceMode.photo, 0), ShootType.SINGLE_FREE_SHOOT_PHOTO, photoColor, RowShift);
        modes.Add(shortvideoButton, new(false, ProduceMode.shortvideo, 15), ShootType.SINGLE_FREE_SHOOT_VIDEO,
            shortVideoColor, 0);
        modes.Add(advanceButton, new(false, ProduceMode.advance, 60), ShootType.SINGLE_FREE_SHOOT_VIDEO, advanceColor,
            -RowShift);
        modes.Choose(shortvideoButton);
        CameraDirector.Instance.SetCameraStatus(CameraDirector.CameraStatus.Produce, BlendSeconds);
    }

    public override void OnBeforeEnter()
    {
        _isPhoto = false;
        RecordingSetup.Instance.EndRecording();
        NewWork.DropUnwanted();
        if (_photoFlag) Rooms.RestartAll();
        else Rooms.ContinueAll();
    }

    public override void OnExit() => TouchManager.Instance.IsUse = true;

    /// <summary>The exit button leaves the shoot; the back key alone only opens and closes the sheet.</summary>
    public override bool CanPopPanel()
    {
        if (_shouldExit) return true;
        if (_isPhoto) return false;
        if (!_jumpBackKeyCondition)
        {
            _settings.Toggle();
            return false;
        }

        (_shouldExit, disableBackKey, Panels.InputEnabled) = (true, true, false);
        RoomStep.Back(this);
        return false;
    }

    public override void StartEnterAnimation()
    {
        Dialogs.CloseMapLoadingDialog(true);
        Node.LocalPosition = Vector3.Zero;
        bottomPanel.Active = true;
        lowShadow.FadeTo(1, BlendSeconds);
        _pieces.Enter(() => Panels.PanelFinishedAnimation(this));
    }

    public override void StartExitAnimation()
    {
        _settings.Close();
        bottomPanel.Active = false;
        lowShadow.FadeTo(0, BlendSeconds);
        _pieces.Exit(() => Panels.PanelFinishedAnimation(this));
    }

    static void Chooses(Button button, string option, string picker) => button.Clicked.Add(() =>
    {
        LumoAnalyticService.Instance.LogEvent(
            LumoAnalyticConsts.PRODUCE_ASSETCHANGE_COUNT, "onclick_material_" + option, static () => "");
        StickersControl.Instance.MissFocus();
        Panels.PushPanel(picker);
    });

    void Leave()
    {
        _jumpBackKeyCondition = true;
        Close();
        _jumpBackKeyCondition = false;
    }

    /// <summary>A photo is taken here, a film on the next screen.</summary>
    async Task Produce()
    {
        if (_isPhoto) return;
        _isPhoto = true;
        Panels.InputEnabled = false;
        if (Status.M_ProduceType.produceMode != ProduceMode.photo || await TakePhoto()) await RoomStep.Next(this);
        if (Panels.GetCurrentPanel() != this) return;

        (_isPhoto, Panels.InputEnabled) = (false, true);
        Rooms.ContinueAll();
    }

    /// <returns>False when the picture could not be kept, which the user is told.</returns>
    async Task<bool> TakePhoto()
    {
        TouchManager.Instance.IsUse = false;
        await CameraController.EyesOpen();
        if (!this) return false;
        Rooms.PauseAll();
        _photoFlag = true;
        if (await StageWork.TakePhoto() is not { } work)
        {
            TouchManager.Instance.IsUse = true;
            Say("ProduceSinglePanel/Template/notSaved");
            return false;
        }

        await Wait.Seconds(StillSeconds);
        Rooms.ActiveRoom?.RoomStepMachine?.SetStateData(work);
        return true;
    }
}
