using System.Text.Json;
using Lumo.App.Panel;

namespace Lumo.App.Update;

/// <summary>
/// The forced update: a dialog that cannot be left and leads to the new version. Its flows never end.
/// </summary>
public static class AppUpdater
{
    const string UpdateHeader = "lumo-app-update";

    static Task<bool>? _running;

    static AppUpdater() => Loop.OnReset(() => _running = null);

    public enum UpdateStrategy { Default, ByGivenAppID, ByGivenURL }

    /// <summary>False unless the server has answered this request with a demand to update.</summary>
    public static async Task<bool> ProcessUpdate(WebCall? request) =>
        request is { Done: true, End: WebEnd.Ok } && request.Reply(UpdateHeader) == "1"
        && ReadVersion(request.Text) is { } latest && await UpdateAppVersion(latest);

    /// <summary>However many requests meet the demand, there is one dialog.</summary>
    public static Task<bool> UpdateAppVersion(AppVersionInfo latest) => _running ??= UpdateAndroidRelease(latest);

    public static Task<bool> UpdateAndroidRelease(AppVersionInfo latest)
    {
        EngineLog.Info("UpdateAndroidRelease...");
        return Insist(latest, () => JumpToStore(latest));
    }

    public static Task<bool> UpdateIOSRelease(AppVersionInfo latest)
    {
        EngineLog.Info("Update iOS release...");
        return Insist(latest, () => OpenWebPage(latest.downloadLink));
    }

    public static Task<bool> UpdateIOSDev(AppVersionInfo latest)
    {
        EngineLog.Info("Update iOS dev...");
        return Insist(latest, () => OpenWebPage(BuildInfo.Instance.DevPackageUpdateURL));
    }

    /// <summary>Asks only once, so that a developer can go on with an old build.</summary>
    public static async Task<bool> UpdateAndroidDev(AppVersionInfo latest)
    {
        EngineLog.Info("UpdateAndroidDev...");
        var package = BuildInfo.Instance.DevPackageUpdateURL;
        if (string.IsNullOrEmpty(package)) OfferToQuit();
        else UIDialogManager.Instance.ShowUpdateDialog(latest.content, latest.cover, _ => OpenWebPage(package));
        await Wait.Seconds(int.MaxValue);
        return true;
    }

    static Task<bool> Insist(AppVersionInfo latest, Action pressed)
    {
        Show();
        return new TaskCompletionSource<bool>().Task;

        void Show() => UIDialogManager.Instance.ShowUpdateDialog(latest.content, latest.cover, _ =>
        {
            Show();
            pressed();
        });
    }

    static void OfferToQuit()
    {
        EngineLog.Error("Dev version DevPackageUpdateURL not found.");
        UIDialogManager.Instance.ShowDialog2Buttons(
            Locale.GetText(LocaleKey.AppUpdater_UpdateAndroidDev_ShowDialog2Buttons),
            Locale.GetText(LocaleKey.AppUpdater_UpdateAndroidDev_ShowDialog2Buttons1),
            Locale.GetText(LocaleKey.AppUpdater_UpdateAndroidDev_ShowDialog2Buttons2),
            Locale.GetText(LocaleKey.AppUpdater_UpdateAndroidDev_ShowDialog2Buttons3),
            result =>
            {
                if (result == 1) Loop.Quit();
            });
    }

    static void JumpToStore(AppVersionInfo latest)
    {
        var strategy = (UpdateStrategy)latest.updateStrategy;
        if (strategy != UpdateStrategy.ByGivenURL)
        {
            var channel = BuildInfo.GetChannel();
            var appId = strategy == UpdateStrategy.ByGivenAppID ? latest.appId : null;
            if (AppStoreHelper.JumpToAppStore(channel, appId)) return;
            EngineLog.Warn($"Open appstore failed for channel:{channel}");
        }
        OpenWebPage(latest.downloadLink);
    }

    static void OpenWebPage(string? link)
    {
        var web = Uri.TryCreate(link, UriKind.Absolute, out var uri) && uri.Scheme is "http" or "https";
        if (web) Device.OpenLink(link!);
        else EngineLog.Warn("The download link is not that of a web page.");
    }

    static AppVersionInfo? ReadVersion(string text)
    {
        try
        {
            // Any JSON object reads as a record; only one that names a version is one.
            return JsonText.Read<AppVersionInfo>(text) is { version: not 0 } latest ? latest : null;
        }
        catch (JsonException)
        {
            return null;
        }
    }
}
