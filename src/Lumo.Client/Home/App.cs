using Lumo.App.Net;
using Lumo.App.Panel;

namespace Lumo.App;

/// <summary>The root of the program: it knows region and mode, starts everything else, and owns the back key.</summary>
public partial class App : SingletonMono<App>
{
    public enum AppMode { Development, Test, Release }

    /// <summary>Hidden in a release.</summary>
    public SceneObject? DevCanvas;

    /// <summary>The splash. None before the start-up, and once the panel stack has dropped it.</summary>
    [NonSerialized] public LoginLodingPanel? loadingPanel;

    public LoginLodingPanel loadingPanelTemplate;
    public Node startPanelRoot;
    public Camera mainCamera;

    /// <summary>The parent of name tags, world elements and stickers.</summary>
    public Node assetLoadRoot;

    /// <summary>The setting "mode" goes before the scene's value.</summary>
    public AppMode mode;

    /// <summary>The setting "region" goes before the scene's value.</summary>
    public ServerType server;

    /// <summary>Players of different channels do not meet in the shared world.</summary>
    public int WorldChannel;

    /// <summary>The region, also where there is no start scene.</summary>
    public static ServerType Region => Instance ? Instance.server : ChosenRegion ?? ServerType.CN;

    /// <summary>
    /// The object of <see cref="mainCamera"/>: active while the stage can be seen. None without the start scene.
    /// </summary>
    public static SceneObject? MainCameraObject => Instance.OrNull()?.mainCamera.OrNull()?.Object;

    static ServerType? ChosenRegion => Settings.Get("region", "") switch
    {
        "mainland" => ServerType.CN,
        "oversea" => ServerType.OverSea,
        _ => null
    };

    public int GetAppVersion() => BuildInfo.GetIntVersionCode();

    protected override void OnCreated() => (server, mode) = (ChosenRegion ?? server, Settings.Get("mode", mode));

    protected override void OnStarted()
    {
        if (!mainCamera) mainCamera = Camera.Main!;
        if (Settings.Get("startUp", true)) StartUp().Forget();
    }

    protected override void OnFrame()
    {
        if (Input.BackDown) UIPanelManager.Instance.OnBackKeyPressed();
    }

    protected override void OnQuit()
    {
        Unbuilt.FaceCapture.ReleaseFaceTracker();
        LumoNetworkManager.Instance.OrNull()?.DisConnectedServer();
    }
}
