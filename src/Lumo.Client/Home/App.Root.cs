using Lumo.App.Panel;
using Lumo.Character;

namespace Lumo.App;

/// <summary>The root of the program: it knows region and mode, starts everything else, and owns the back key.</summary>
public partial class App
{
    /// <summary>Hidden in a release.</summary>
    public SceneObject? DevCanvas;

    /// <summary>The splash. None before the start-up, and once the panel stack has dropped it.</summary>
    [NonSerialized] public LoginLodingPanel? loadingPanel;

    public LoginLodingPanel loadingPanelTemplate;
    public Node startPanelRoot;

    public int GetAppVersion() => BuildInfo.GetIntVersionCode();

    protected override void OnCreated()
    {
        (server, mode) = (ChosenRegion ?? server, Settings.Get("mode", mode));
        Loop.MayClose = MayClose;
    }

    protected override void OnStarted()
    {
        if (!mainCamera) mainCamera = Camera.Main!;
        if (Settings.Get("startUp", true)) StartUp().Forget();
    }

    protected override void OnFrame()
    {
        if (Input.BackDown) UIPanelManager.Instance.OnBackKeyPressed();
        ScrollKeys.Read();
    }

    /// <summary>What would be lost is asked about, as on the way back out of it.</summary>
    static async Task<bool> MayClose()
    {
        var question = UnsavedEdits.Question(LocaleKey.PlayerRolePanel_CanPopPanel_ShowDialog3Buttons);
        return await UnsavedEdits.MayLeave(question) && await UIPanelManager.Instance.MayLeave();
    }

    protected override void OnQuit()
    {
        Faces.Source.Stop();
        LumoNetworkManager.Instance.OrNull()?.DisConnectedServer();
    }
}
