using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.App.Produce;
using Lumo.Character;
using Lumo.Interaction;
using Lumo.NativeServices;
using Lumo.World.Element;

namespace Lumo.App;

/// <summary>Shooting in the world with all that a studio has: shots, effects, music and films of two lengths.</summary>
public class WorldProfessionalPanel : BasePanel
{
    const float BlendSeconds = 0.3f, FadeSeconds = 0.3f, RowShift = 400;

    public RectNode functionsBottom, functionsRight;
    public Button shotButton, effectButton, MusicButton, exitButton;
    public Button photoButton, shortvideoButton, advanceButton, doProduceButton;
    public Image centerImage;
    public RowGroup layoutGroup;
    public Color photoColor, shortVideoColor, advanceColor;
    public WorldMotionPopPanel WorldMotionPopPanel;
    public WorldBottomInput Bottom;

    readonly SlidingPieces _pieces = new();
    ProduceModes _modes;
    StepExit _exit;
    WorldProfessionalData? _given;
    bool _busy;

    static RoomManager Rooms => RoomManager.Instance;

    /// <summary>From a seat that is there for its view.</summary>
    static bool LooksOutOfOwnEyes =>
        CharacterManager.Instance.GetController().OrNull()?.interactionController.OrNull()?.receiverController
            is InteractionSeatController seat && seat
        && seat.elementComponent.OrNull() is NormalElementComponent { firstPerson: true };

    static ProduceStatusController Status => ProduceStatusController.Instance;

    public override void OnLoad(object? data)
    {
        _given = data as WorldProfessionalData;
        _pieces.Add(exitButton, UIObjectAnimationHelper.Left);
        _pieces.Add(functionsRight, UIObjectAnimationHelper.Right);
        _pieces.Add(functionsBottom, UIObjectAnimationHelper.Bottom);
        _pieces.Add(Bottom, UIObjectAnimationHelper.Bottom);

        exitButton.Clicked.Add(Close);
        Chooses(shotButton, ScreenName.MatchShotPopPanel);
        Chooses(effectButton, ScreenName.MatchEffectPopPanel);
        Chooses(MusicButton, ScreenName.WorldMusicPopPanel);
        doProduceButton.Clicked.Add(Produce);
        _modes = new(layoutGroup, centerImage);
        _modes.Add(photoButton, new(false, ProduceMode.photo, 0), ShootType.WORLD_SHOOT_PHOTO, photoColor, RowShift);
        _modes.Add(
            shortvideoButton, new(false, ProduceMode.shortvideo, 15), ShootType.WORLD_SHOOT_VIDEO, shortVideoColor, 0);
        _modes.Add(
            advanceButton, new(false, ProduceMode.advance, 60), ShootType.WORLD_SHOOT_VIDEO, advanceColor, -RowShift);

        Bottom.Init(WorldMotionPopPanel);
        Bottom.Line = _given?.message ?? "";
        Bottom.UseChanged += inUse => FadeControls(inUse ? 0 : 1);
        LumoAnalyticService.Instance.LogEvent(LumoAnalyticConsts.WORLD_PROFESSION_ENTER, "map_xy",
            () => $"{WorldManager.Instance.MapName}, "
                + CharacterManager.Instance.GetController().OrNull()?.GetSimplePosition());
        _exit = new(this);
    }

    /// <summary>Who comes back from a film finds the mode as it was.</summary>
    public override void OnBeforeEnter()
    {
        _modes.Choose(_modes.Chosen.OrNull() ?? shortvideoButton);
        RecordingSetup.Instance.EndRecording();
        NewWork.DropUnwanted();
    }

    public override void OnEnter()
    {
        ClickGetPersonData.Instance.OrNull()?.isOn = true;
        WorldManager.Instance.CheckBlockUserMessage();
    }

    public override void OnBeforeExit()
    {
        ClickGetPersonData.Instance.OrNull()?.isOn = false;
        Bottom.ForceDeselectInput();
    }

    public override void OnExit() => _given?.inputMessageCallback(Bottom.Line);

    public override bool CanPopPanel()
    {
        if (_exit.IsOpen) return true;
        if (_busy) return false;
        if (!Bottom.InUse) return _exit.Ask();
        Bottom.ForceDeselectInput();
        return false;
    }

    /// <summary>Stickers, shot and effects were for this shoot alone.</summary>
    public override void OnUnload()
    {
        LumoRoomWorld.Init();
        CameraDirector.Instance.SetCameraStatus(
            LooksOutOfOwnEyes ? CameraDirector.CameraStatus.FirstPerson : CameraDirector.CameraStatus.World, BlendSeconds);
    }

    public override void StartEnterAnimation()
    {
        Node.LocalPosition = Vector3.Zero;
        _pieces.Enter(() => Panels.PanelFinishedAnimation(this));
    }

    public override void StartExitAnimation() => _pieces.Exit(() => Panels.PanelFinishedAnimation(this));

    protected override void OnFrame()
    {
        if (Ui.Selected == null) StickersControl.Instance.MissFocus();
    }

    void Chooses(Button button, string picker) => button.Clicked.Add(() =>
    {
        if (_busy || _subPopupPanel != "") return;
        LumoAnalyticService.Instance.LogEvent(
            LumoAnalyticConsts.PRODUCE_ASSETCHANGE_COUNT, "onclick_material_" + picker, static () => "");
        ClickGetPersonData.Instance.OrNull()?.isOn = false;
        _pieces.MakeWayFor(picker, returned: static () => ClickGetPersonData.Instance.OrNull()?.isOn = true);
    });

    void FadeControls(float alpha)
    {
        foreach (var controls in (RectNode[])[functionsBottom, functionsRight])
        {
            var group = controls.Get<UiGroup>()!;
            group.BlocksPointers = alpha > 0;
            group.FadeTo(alpha, FadeSeconds);
        }
    }

    /// <summary>A photo is taken here, a film on the next screen.</summary>
    async Task Produce()
    {
        if (_busy) return;
        (_busy, Panels.InputEnabled) = (true, false);
        try
        {
            StickersControl.Instance.MissFocus();
            if (Status.M_ProduceType.produceMode == ProduceMode.photo)
            {
                if (await WorldWorks.TakePhoto() is not { } work)
                {
                    Say("ProduceSinglePanel/Template/notSaved");
                    return;
                }

                Rooms.ActiveRoom?.RoomStepMachine?.SetStateData(work);
            }

            await RoomStep.Next(this);
        }
        finally
        {
            (_busy, Panels.InputEnabled) = (false, true);
        }
    }

    /// <param name="message">What the user has begun to type on the map's own screen.</param>
    /// <param name="inputMessageCallback">Gets the line back.</param>
    public record WorldProfessionalData(string message, Action<string> inputMessageCallback);
}
