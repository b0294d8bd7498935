using Lumo.App;
using Lumo.App.Panel;
using Lumo.App.Tool;

namespace Lumo;

/// <summary>The photo of a group: time to get ready, time to pose, and everybody has a shutter of their own.</summary>
public class MatchPhotoPanel : BasePanel
{
    const float ReadySeconds = 3, PoseSeconds = 15, StillSeconds = 0.5f, SlideSeconds = 0.3f;

    public SceneObject countDown;
    public LumoUIAnimation countDownAnimation;
    public Label seconds, produceTypeText;
    public ProducePauseAndProgress photoButton;

    bool _isPhoto;

    static RoomManager Rooms => RoomManager.Instance;

    static ProduceStatusController Status => ProduceStatusController.Instance;

    public override void OnLoad(object? data)
    {
        produceTypeText.Text = $"{Status.M_ProduceType}";
        photoButton.Object.Active = false;
    }

    public override void OnEnter() => DoProduce().Forget();

    public override void OnExit() => TouchManager.Instance.IsUse = true;

    public override void StartEnterAnimation()
    {
        Rect.AnchoredPosition = new(Rect.Area.Width, 0);
        Rect.MoveTo(Vector2.Zero, SlideSeconds).With(Ease.InOutSine).OnDone(() => Panels.PanelFinishedAnimation(this));
    }

    public override void StartExitAnimation() => Rect.MoveXTo(Rect.Area.Width, SlideSeconds).With(Ease.OutQuad)
        .OnDone(() => Panels.PanelFinishedAnimation(this));

    async Task DoProduce()
    {
        Rooms.RestartAll();
        Rooms.PauseAll();
        countDown.Active = true;
        await Wait.FrameEnd();
        countDownAnimation.StartBlink();
        for (var left = ReadySeconds; left > 0 && this; left -= Clock.Delta)
        {
            seconds.Text = $"{(int)left}";
            await Wait.Frame();
        }

        if (!this) return;
        countDown.Active = false;
        photoButton.Object.Active = true;
        Rooms.ContinueAll();
        Rooms.RestartAll();
        if (Status.UseFaceCatch) Status.SetFaceCatchModel(FaceCatchState.usually);

        // Who is done sooner may leave before the photo is taken here.
        var others = FoundUserTool.Instance.AppendRemindUser(LumoNetworkManager.Instance.GetOtherPlayers());
        var pressed = false;
        for (var posed = 0f; posed < PoseSeconds && !pressed && this; posed += Clock.Delta)
        {
            photoButton.StartProgress(posed, PoseSeconds, () => pressed = true);
            await Wait.Frame();
        }

        if (this) await TakePhoto(others);
    }

    async Task TakePhoto(string? others)
    {
        if (_isPhoto) return;
        _isPhoto = true;
        photoButton.StopProgress();
        TouchManager.Instance.IsUse = false;
        await CameraController.EyesOpen();
        if (!this) return;
        Rooms.PauseAll();
        var work = await StageWork.TakePhoto(others);
        (Status.UseFaceCatch, Status.UseMicrophone) = (false, false);
        if (!this) return;
        if (work == null)
        {
            // The others go on; here there is nothing to publish.
            Say("ProduceSinglePanel/Template/notSaved");
            Rooms.ActiveRoom?.RoomStepMachine?.EndRound();
            return;
        }

        object next = Rooms.IsFriends ? work : new ProducePreviewData(null, work);
        Rooms.ActiveRoom?.RoomStepMachine?.SetStateData(next);
        await Wait.Seconds(StillSeconds);
        if (this) await RoomStep.Next(this);
    }
}
