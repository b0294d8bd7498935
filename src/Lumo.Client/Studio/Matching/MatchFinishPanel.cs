using Lumo.App;
using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.App.User;

namespace Lumo;

/// <summary>After a shoot with strangers: who they were, and the film once more.</summary>
public class MatchFinishPanel : BasePanel
{
    /// <summary>Virtual pixels up to which the cards cover the stage.</summary>
    const float CardsTop = 572;

    public Button nextButton;
    public RectNode avatarRoot;
    public MatchAvatarPrefab matcAavatarPrefab;
    public Slider progressSlider;

    readonly SlidingPieces _pieces = new();
    ProducePreviewData? _previewData;
    StageReplay _replay;

    static RoomManager Rooms => RoomManager.Instance;

    public override void OnLoad(object? data)
    {
        _pieces.Add(avatarRoot, UIObjectAnimationHelper.Right);
        _pieces.Add(nextButton, UIObjectAnimationHelper.Right);
        LumoFaceCaptureBridge.Instance.PauseFaceCatching(true);
        _replay = Add<StageReplay>();
        _previewData = data as ProducePreviewData;
        progressSlider.Object.Active = _previewData?.publishData.publishType == ProducePublishType.Video;
        nextButton.Clicked.Add(GoToNext);
    }

    public override void OnBeforeEnter()
    {
        var players = Rooms.RoomPlayerLoader.GetPlayers().Where(player => player.playerId != DataManager.Instance.userInfo?.id);
        foreach (var player in players)
        {
            var card = Copy(matcAavatarPrefab, avatarRoot);
            card.SetPlayerID(player.playerId);
            card.SetPlayerName(player.playerName ?? "");
            card.SetPlayerFollow(player.followState).Forget();
            ShowPicture(card, player.playerAvatar).Forget();
        }

        Ui.Rebuild(avatarRoot);
        StageView.MakeRoomFor(CardsTop);
        CameraDirector.Instance.SetCameraStatus(CameraDirector.CameraStatus.Shot, 0);
    }

    public override void OnEnter()
    {
        StickersControl.Instance.CanvasRaycast = false;
        Rooms.PauseAll();
        if (_previewData is { publishData: { publishType: ProducePublishType.Video } film })
            _replay.Play(_previewData.clip, film.videoDuration);
    }

    public override void OnBeforeExit() => StageView.MakeRoomFor(0);

    public override void OnExit()
    {
        StickersControl.Instance.CanvasRaycast = true;
        StickersControl.Instance.ShowPlaceholders(true);
    }

    public override void StartEnterAnimation()
    {
        Node.LocalPosition = Vector3.Zero;
        _pieces.Enter(() => Panels.PanelFinishedAnimation(this));
    }

    public override void StartExitAnimation() => _pieces.Exit(() => Panels.PanelFinishedAnimation(this));

    protected override void OnFrame() => progressSlider.Value = _replay.Progress;

    protected override void OnDestroyed() => Destroy(_previewData?.clip);

    static async Task ShowPicture(MatchAvatarPrefab card, string? address)
    {
        var picture = await Rooms.RoomTextureLoader.GetTexture(address);
        if (card) card.SetPlayerAvatar(picture);
    }

    async Task GoToNext()
    {
        _replay.Stop();
        Rooms.PauseAll();
        Rooms.ActiveRoom?.RoomStepMachine?.SetStateData(_previewData?.publishData);
        await RoomStep.Next(this);
    }
}
