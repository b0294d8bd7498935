/*
 * Shows a bottom sheet for the map behind a portal, and downloads or enters that map. InitDialog
 * starts Fill, which keeps the sheet out of view until ShowState has turned the download status
 * into texts. The main button runs Act, while the Stage events redraw the sheet for downloads with
 * the same AssetName. A successful download goes on to EnterMap without another tap. Close, a
 * downward swipe and EnterMap all end in Leave, which destroys the object after its slide.
 */
using Com.Orvin.Protobuf.World;
using Lumo.App.Panel;
using Lumo.App.Produce;
using Lumo.NativeServices;

namespace Lumo.App;

/// <summary>
/// Where a portal leads, and the way there. A map that is not on the device is downloaded first; the user then travels by
/// itself. The download goes on when the sheet is closed.
/// </summary>
public class WorldElementPortalPopup : BaseDialog, IPortalPopup, IBeginDrag, IDragging, IEndDrag
{
    const string Texts = "WorldElementPortalPopup/";
    const float SlideSeconds = 0.4f, DropSeconds = 0.2f, ShadeAlpha = 0.35f;

    /// <summary>Units a second of a swipe that decides by itself.</summary>
    const float SwipeSpeed = 1200;

    public RawImageControl MapImage;
    public Label MapName, MapDescription, MapDownloadStatusText, MapActionText, ProgressPercentage;
    public Button EnterButton, hideButton;
    public Image hideImage, ProgressImage;
    public RectNode Container, TopHandle;
    public SceneObject Progress;

    readonly WebTextureLoader _pictures = new(16);
    MapInfo _map = new();
    ulong _portal;
    /// <summary>
    /// _closing is set by Leave and reset by Fill; while it is true, new drags, the main button and
    /// the end of a download are ignored.
    /// </summary>
    bool _closing, _drags;
    float _dragFrom;
    double _dragBegan;

    static BackgroundChangeControl Stage => BackgroundChangeControl.Instance;

    static UIDialogManager Dialogs => UIDialogManager.Instance;

    bool IsDownloading => Stage.downloadingScene == _map.AssetName;

    public override void InitDialog(string title, string content, string[] buttonTexts, int defaultButton = 0)
    {
    }

    /// <summary>
    /// The cast throws if mapInfo is an object of another type.
    /// </summary>
    public void InitDialog(object mapInfo, ulong elementID) => Fill((MapInfo)mapInfo, elementID).Forget();

    public void Close() => Leave(SlideSeconds);

    public override void OnEscapeUsed() => Close();

    public void OnBeginDrag(PointerEvent e)
    {
        var pressed = e.Pressed.OrNull();
        // A press on EnterButton does not move the sheet, nor does a drag while it leaves:
        // stopping that slide would also lose the OnDone that destroys it.
        _drags = !_closing && pressed && !pressed.Node.IsWithin(EnterButton.Node)
            && pressed.Node.IsWithin(Container);
        (_dragFrom, _dragBegan) = (Container.AnchoredPosition.Y, Clock.Real);
        // A slide still running would pull against the finger.
        if (_drags) Tween.KillAll(Container);
    }

    public void OnDrag(PointerEvent e)
    {
        if (!_drags) return;
        var y = _dragFrom + e.Position.Y - e.PressPosition.Y;
        // 0 is fully open, and the lower bound keeps the handle in view: a height of 800 with a
        // handle of 60 gives -740. The container must not be lower than the handle, or Math.Clamp
        // throws.
        Container.AnchoredPosition =
            Container.AnchoredPosition with { Y = Math.Clamp(y, TopHandle.Area.Height - Container.Area.Height, 0) };
    }

    public void OnEndDrag(PointerEvent e)
    {
        if (!_drags) return;
        _drags = false;
        // This is the average since the drag began, so a rest before the swipe lowers it.
        var speed = (e.Position.Y - e.PressPosition.Y) / (Clock.Real - _dragBegan);
        // A fast swipe goes by direction: 300 units down in 0.2 s is -1500, which closes. A slower
        // one goes by position: with a height of 800, -390 stays and -410 leaves.
        var stays = Math.Abs(speed) > SwipeSpeed
            ? speed > 0
            : Container.AnchoredPosition.Y > -Container.Area.Height / 2;
        if (stays) Show(DropSeconds);
        else Leave(DropSeconds);
    }

    protected override void OnCreated()
    {
        hideButton.Clicked.Add(Close);
        EnterButton.Clicked.Add(Act);
        Stage.onStartDownloadScene += OnStart;
        Stage.onDownloadingScene += OnProgress;
        Stage.onEndDownloadScene += OnEnd;
    }

    protected override void OnDestroyed()
    {
        // Without this, Stage would go on calling a destroyed sheet.
        Stage.onStartDownloadScene -= OnStart;
        Stage.onDownloadingScene -= OnProgress;
        Stage.onEndDownloadScene -= OnEnd;
        _pictures.CleanCache();
    }

    static string Text(string key) => Locale.GetText(Texts + key);

    async Task Fill(MapInfo map, ulong portal)
    {
        (_map, _portal, _closing) = (map, portal, false);
        Container.AnchoredPosition = new(0, -Container.Area.Height);
        hideImage.Color = hideImage.Color with { A = 0 };
        (MapName.Text, MapDescription.Text) = (map.Name, map.Description);
        // Another InitDialog may have replaced _map during the wait; the older call then stops
        // here.
        if (!await ShowState() || _map != map) return;
        MapImage.Load(_pictures, map.Pictures);
        Show(SlideSeconds);
    }

    void Show(float seconds)
    {
        hideImage.FadeTo(ShadeAlpha, seconds);
        Container.MoveYTo(0, seconds).With(Ease.OutSine);
    }

    void Leave(float seconds)
    {
        if (_closing) return;
        _closing = true;
        hideImage.FadeTo(0, seconds);
        Container.MoveYTo(-Container.Area.Height, seconds).With(Ease.InSine).OnDone(() => Destroy(Object));
    }

    /// <summary>False: nothing can be said of the map, which the user was told.</summary>
    async Task<bool> ShowState()
    {
        var status = await Stage.CheckDownloadStatus(_map.AssetName);
        // The sheet may have been destroyed while the status was awaited.
        if (!this) return false;
        // The number is the suffix of the text keys: 0 reads "text", -4 reads "text3". A status
        // without a suffix, such as -3, ends in a toast and destroys the sheet.
        var number = status switch { 0 => "", -1 => "1", -2 => "2", -4 => "3", _ => null };
        if (number == null)
        {
            Dialogs.Toast(status == -3 ? LumoNetError.ConnectionUnstable : Text("InitDialog/Toast"));
            Destroy(Object);
            return false;
        }

        MapDownloadStatusText.Text = Text("InitDialog/MapDownloadStatusText/text" + number);
        // At -4 a download runs, and ShowDownload hides this label.
        if (status != -4) MapActionText.Text = Text("InitDialog/MapActionText/text" + number);
        ShowDownload(status == -4, Stage.downloadingProgress);
        return true;
    }

    void ShowDownload(bool downloads, float progress)
    {
        Progress.Active = ProgressPercentage.Object.Active = downloads;
        MapActionText.Object.Active = !downloads;
        ProgressImage.FillAmount = progress;
        // 0.456 reads "46%"; the clamp keeps the text between 0% and 100%.
        ProgressPercentage.Text = $"{Maths.Clamp01(progress) * 100:0}%";
    }

    async Task Act()
    {
        if (_closing) return;
        // The status is asked anew, as it may have changed since the sheet was filled. Only 0
        // enters; other values start a download.
        if (IsDownloading) await AskToCancel();
        else if (await Stage.CheckDownloadStatus(_map.AssetName) == 0) await EnterMap();
        else Stage.DownloadScene(_map);
    }

    async Task AskToCancel()
    {
        const string Question = "StartDownloading/AddListener/ShowDialog2Buttons";
        var cancels = await Dialogs.Ask(
            Text(Question), Locale.GetText($"{Texts}{Question}1", _map.Name), Text(Question + "2"), Text(Question + "3"));
        // The download may have ended while the question was open.
        if (cancels && IsDownloading) await Stage.CancelDownloadScene();
    }

    async Task EnterMap()
    {
        // Kept for the log entry, since _map may change during the load.
        var map = _map;
        UIPanelManager.Instance.currentPanel.OrNull()?.MandatoryExit();
        // Sets _closing before the wait, so that a second tap cannot enter again.
        Leave(SlideSeconds);
        await WorldManager.Instance.LoadWorldMap(new()
        {
            MapId = WorldManager.Instance.MapId,
            SourceType = GetMapInfoSourceType.MapPortal,
            PortalId = _portal,
        });
        LumoAnalyticService.Instance.LogEvent(LumoAnalyticConsts.WORLD_PORTAL_INTERACTION, "map", () => map.Name);
    }

    void OnStart(string assetName)
    {
        if (assetName != _map.AssetName) return;
        MapDownloadStatusText.Text = Text("InitDialog/MapDownloadStatusText/text3");
        ShowDownload(true, 0);
    }

    void OnProgress(string assetName, float progress)
    {
        if (assetName == _map.AssetName) ShowDownload(true, progress);
    }

    void OnEnd(string assetName, SceneDownloadResult result)
    {
        // A sheet that is being closed no longer takes the user to the map.
        if (assetName != _map.AssetName || _closing) return;
        if (result == SceneDownloadResult.success)
        {
            ShowDownload(true, 1);
            MapDownloadStatusText.Text = Text("FinishDownloading/MapDownloadStatusText/text");
            EnterMap().Forget();
            return;
        }

        if (result == SceneDownloadResult.failed) Dialogs.Toast(Text("FinishDownloading/Toast"));
        // After a failure or another unsuccessful end, the status is read again to bring back the
        // action text.
        ShowState().Forget();
    }
}
