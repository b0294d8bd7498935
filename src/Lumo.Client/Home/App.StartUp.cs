using System.Globalization;
using System.Net;
using Lumo.App.Command;
using Lumo.App.Net;
using Lumo.App.Panel;
using Lumo.App.Update;
using Lumo.AssetBundles;
using Orvin.Foundation.Core;

namespace Lumo.App;

// From the first frame until the program is ready for an account. The order of all initialisation is decided here.
public partial class App
{
    const string AgreementKey = "UserAgreement";

    static readonly int[] NeededAstcBlocks = [4, 5, 6, 8, 10, 12];

    static bool CompatibilityCheck() =>
        Device.Facts is { Api: GraphicsApi.OpenGles3, PackedFloat: true } facts
        && NeededAstcBlocks.All(facts.AstcBlocks.Contains);

    static void UseInvariantCulture()
    {
        CultureInfo.CurrentCulture = CultureInfo.CurrentUICulture = CultureInfo.InvariantCulture;
        CultureInfo.DefaultThreadCurrentCulture = CultureInfo.InvariantCulture;
        CultureInfo.DefaultThreadCurrentUICulture = CultureInfo.InvariantCulture;
    }

    static void QuitWithMessage(string titleKey, string contentKey, string buttonKey) =>
        UIDialogManager.Instance.ShowDialogMessageBox(
            Locale.GetText(titleKey), Locale.GetText(contentKey), Locale.GetText(buttonKey), _ => Loop.Quit());

    /// <summary>
    /// Asks until there is a text. The user hears of every third failure, so the splash never just stands.
    /// </summary>
    static async Task<string> FetchAgreement()
    {
        for (var attempt = 1; ; attempt++)
        {
            var result = await HttpManager.Instance.LoginGetUserAgreement();
            if (!string.IsNullOrEmpty(result.data)) return WebUtility.UrlDecode(result.data);

            if (attempt % Attempts != 0) await Wait.Seconds(1, real: true);
            else await UIErrorManager.Instance.NetworkErrorAsync(LumoNetError.ConnectionUnstable);
        }
    }

    static StartFailure BrokenScreen(string name) =>
        new($"The screen UIPanels/{name} is missing or damaged. Mend it and build the content again.");

    async Task StartUp()
    {
        try
        {
            await RunSteps();
        }
        catch (StartFailure failure)
        {
            Loop.Fail(failure);
        }
    }

    async Task RunSteps()
    {
        ShowLoadingPanel();
        Clock.TargetFps = GraphicSettingsManager.Instance.maxFramerate;
        UseInvariantCulture();
        await Wait.Until(() => UIDialogManager.Instance.ready && UIPanelManager.Instance.ready);
        await SetLanguage();
        SetupForMode();
        var preparing = PrepareStage();
        await GetVersionAndInitServerAddress();
        if (server == ServerType.CN && !LocalDataStore.Instance.HasKey(AgreementKey)) await ShowUserAgreement();
        await preparing;
        await StartApp();
    }

    void ShowLoadingPanel()
    {
        if (!loadingPanelTemplate) throw BrokenScreen(ScreenName.LoginLodingPanel);
        loadingPanel = Copy(loadingPanelTemplate, startPanelRoot);
        loadingPanel.Object.Active = true;
        (loadingPanel.Node.LocalPosition, loadingPanel.Node.LocalScale) = (Vector3.Zero, Vector3.One);
    }

    async Task SetLanguage()
    {
        var texts = LocalizationManager.Instance;
        await Wait.Until(() => texts.InitState is ActionState.Success or ActionState.Failed);
        var tag = Settings.Get("language", server == ServerType.OverSea ? "en" : "zh");
        var chinese = tag.StartsWith("zh", StringComparison.OrdinalIgnoreCase);
        var language = chinese ? LanguageCode.Chinese : LanguageCode.English;
        if (texts.CurrentLanguage != language) texts.SetLanguage(language);
    }

    void SetupForMode()
    {
        var release = mode == AppMode.Release;
        EngineLog.Filter = release ? LogKinds.Error | LogKinds.Assertion | LogKinds.Exception : LogKinds.All;
        if (DevCanvas) DevCanvas.Active = !release;
    }

    /// <summary>Each step repeats itself behind the network error dialog until it succeeds.</summary>
    async Task GetVersionAndInitServerAddress()
    {
        await ServerAddress.Init(server, mode);
        var addresses = ServerAddress.Current!;
        HttpManager.Instance.SetBaseUrl(addresses.BaseAppAddress);
        HttpManager.Instance.SetOutsideUrl(addresses.BaseWebSite);
        AssetManager.Instance.contentUrl = addresses.BaseAssetAddress;
        await AppVersionInfo.Init(mode, autoRetry: true, showDialogIfFailed: true);
        await ServerMetaData.Init();
        EngineLog.Info($"Current Mode:{mode}");
        EngineLog.Info($"Current Servers:{addresses}");
    }

    /// <summary>Ends when the user agrees. The dialog itself quits after a second refusal.</summary>
    async Task ShowUserAgreement()
    {
        UIPanelManager.Instance.SimpleInsertPanel(loadingPanel);
        var agreed = new TaskCompletionSource();
        UIDialogManager.Instance.ShowUserAgreementDialog(await FetchAgreement(), result =>
        {
            if (result == 0) agreed.SetResult();
        });
        await agreed.Task;
        LocalDataStore.Instance.SetString(AgreementKey, "1");
    }

    /// <summary>All that needs no server, while the first answers are awaited.</summary>
    async Task PrepareStage()
    {
        CommandManager.Instance.Init();
        GraphicSettingsManager.Instance.Init();
        await Wait.FrameEnd();
        mainCamera.Object.Active = false;
        if (LocalDataStore.Instance.HasKey(LocalDataStore.UserTokenKey))
            UIPanelManager.Instance.PreparePanel(UIPanelManager.mainPanel).Forget();
        await BackgroundChangeControl.Instance.LoadDefaultLight();
    }

    async Task StartApp()
    {
        lastCheckedTime = 0;
        TempDataManager.Instance.Init();
        if (CompatibilityCheck())
        {
            await CheckVersionAndStart();
            return;
        }

        QuitWithMessage(
            LocaleKey.App_StartApp_ShowDialogMessageBox,
            LocaleKey.App_StartApp_ShowDialogMessageBox1,
            LocaleKey.App_StartApp_ShowDialogMessageBox2);
    }

    async Task CheckVersionAndStart()
    {
        // A check on return from the background may have dropped the record while the agreement was open.
        await AppVersionInfo.Init(mode, autoRetry: true, showDialogIfFailed: true);
        var latest = AppVersionInfo.Current!;
        if (IsNewer(latest)) await AppUpdater.UpdateAppVersion(latest);
        else await ContinueStartApp(latest);
    }

    async Task ContinueStartApp(AppVersionInfo latest)
    {
        if (latest.chipBlockList is { } blocked) GraphicSettingsManager.Instance.ApplyBlacklistDevice(blocked);
        AssetManager.Instance.InitAssetManager();
        var services = ServiceCommon.Instance.InitServices();
        LocalDataStore.Instance.Init();
        await OpenFirstScreen(services);
    }
}
