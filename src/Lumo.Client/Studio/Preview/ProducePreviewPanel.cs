/*
 * Replays a recorded take on the stage under a set of sliding controls, and leads either back to
 * shooting or on to the next step. OnLoad takes the film and adds the StageReplay that OnEnter
 * starts and OnFrame reads for the slider. The exit button asks to close, which CanPopPanel turns
 * into a step back; the next button hands the work over in GoToNext. Sticker settings changed on
 * the way in are restored in OnExit.
 */
using Lumo.App;
using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.NativeServices;

namespace Lumo;

/// <summary>Shows a film before it is published, by playing the stage again.</summary>
public class ProducePreviewPanel : BasePanel
{
    const float SlideSeconds = 0.3f;

    public Button exitButton, nextButton;
    public Slider progressSlider;

    /// <summary>What slides. The shade below it fades, so that no edge of it is seen.</summary>
    public RectNode controls;

    public UiGroup shade;

    ProducePreviewData? _previewData;
    StageReplay _replay;
    bool _shouldExit;

    public override void OnLoad(object? data)
    {
        if (data is not ProducePreviewData given) return;
        (_previewData, _replay) = (given, Add<StageReplay>());
        LumoFaceCaptureBridge.Instance.PauseFaceCatching(true);
        exitButton.Clicked.Add(Close);
        nextButton.Clicked.Add(GoToNext);
        LumoAnalyticService.Instance.LogEvent(
            LumoAnalyticConsts.PRODUCE_PREVIEW_COUNT, "user_id", () => $"{DataManager.Instance.userInfo?.id}");
    }

    public override void OnBeforeEnter()
    {
        CameraDirector.Instance.SetCameraStatus(CameraDirector.CameraStatus.Shot, 0);

        // The film does not have them either.
        StickersControl.Instance.ShowPlaceholders(false);
    }

    public override void OnEnter()
    {
        StickersControl.Instance.CanvasRaycast = false;
        // The length comes from the work and not from the clip, so a film without sound is
        // replayed and looped too.
        if (_previewData is { } film) _replay.Play(film.clip, film.publishData.videoDuration);
    }

    public override void OnExit()
    {
        StickersControl.Instance.CanvasRaycast = true;
        StickersControl.Instance.ShowPlaceholders(true);
    }

    /// <summary>
    /// The first request is refused and becomes a step back with a new take made ready. The flag is
    /// set before that step, so a later request, even one made during it, is let through.
    /// </summary>
    public override bool CanPopPanel()
    {
        if (_shouldExit) return true;
        _shouldExit = true;
        _replay.Stop();
        NextTake.MakeReady();
        RoomStep.Back(this);
        return false;
    }

    public override void StartEnterAnimation()
    {
        Rect.AnchoredPosition = Vector2.Zero;
        // Starts one panel width to the right, just out of view, and slides to 0.
        controls.AnchoredPosition = new(Rect.Area.Width, 0);
        controls.MoveXTo(0, SlideSeconds).With(Ease.InOutSine).OnDone(() => Panels.PanelFinishedAnimation(this));
        shade.Alpha = 0;
        shade.FadeTo(1, SlideSeconds);
    }

    public override void StartExitAnimation()
    {
        controls.MoveXTo(Rect.Area.Width, SlideSeconds).With(Ease.OutQuad)
            .OnDone(() => Panels.PanelFinishedAnimation(this));
        shade.FadeTo(0, SlideSeconds);
    }

    protected override void OnFrame()
    {
        if (_previewData != null) progressSlider.Value = _replay.Progress;
    }

    /// <summary>
    /// The panel owns the clip, and the replay plays it until then, so it is released only here.
    /// </summary>
    protected override void OnDestroyed() => Destroy(_previewData?.clip);

    async Task GoToNext()
    {
        _replay.Stop();
        RoomManager.Instance.PauseAll();
        // The work has to be in the step machine before the step is taken. Without an active room
        // nothing is stored.
        RoomManager.Instance.ActiveRoom?.RoomStepMachine?.SetStateData(_previewData!.publishData);
        await RoomStep.Next(this);
    }
}
