using System.Net;
using System.Text.Json;
using Lumo.App.Net;
using Lumo.App.Panel;
using AppMode = Lumo.App.App.AppMode;

namespace Lumo;

/// <summary>The latest published version of the program, as the application server describes it.</summary>
public class AppVersionInfo
{
    const string NothingPublished = "B0101";

    static AppMode _currentMode;

    /// <summary><see cref="int.MinValue"/> when the server knows none.</summary>
    public int version;

    public string displayVersion = "", content = "", cover = "", publishTime = "", downloadLink = "";

    /// <summary>1: the store page of <see cref="appId"/>; 2: <see cref="downloadLink"/>; else the store.</summary>
    public int updateStrategy;

    public string appId = "";

    /// <summary>Chips whose graphics settings are restricted.</summary>
    public List<string> chipBlockList = [];

    static AppVersionInfo() => Loop.OnReset(() => Current = null);

    public static AppVersionInfo? Current { get; private set; }

    /// <summary>Leaves the record in <see cref="Current"/> when it can be had.</summary>
    public static async Task Init(AppMode mode, bool autoRetry, bool showDialogIfFailed)
    {
        _currentMode = mode;
        while (Current == null)
        {
            Current = await GetAppVersion();
            if (Current != null) return;
            if (showDialogIfFailed)
            {
                var message = Locale.GetText(LocaleKey.AppVersionInfo_Init_NetworkError);
                await UIErrorManager.Instance.NetworkErrorAsync(message);
            }

            if (!autoRetry) return;
            if (!showDialogIfFailed) await Wait.Seconds(1, real: true);
        }
    }

    /// <summary>One request, without a dialog.</summary>
    public static Task Reload()
    {
        Current = null;
        return Init(_currentMode, autoRetry: false, showDialogIfFailed: false);
    }

    public static async Task<AppVersionInfo?> GetAppVersion()
    {
        var url = $"{ServerAddress.Current?.BaseAppAddress}/version/app/latest";
        using var request = new WebCall("GET", url).Limit(HttpParam.DefaultTimeOut);
        HttpManager.SetDefaultRequestHeader(request);
        await request.Send();
        await HttpManager.PassUpdateGate(request);

        var code = request.Reply(HttpManager.user_code);
        if (request.End != WebEnd.Ok)
        {
            EngineLog.Warn($"{request.Error},url:{url}");
            EngineLog.Warn($"{code}::{WebUtility.UrlDecode(request.Reply(HttpManager.user_msg))}");
            return null;
        }

        if (code == NothingPublished)
        {
            EngineLog.Info("Server didn't response app version, using unknown.");
            return new AppVersionInfo { version = int.MinValue };
        }

        try
        {
            return JsonText.Read<AppVersionInfo>(request.Text);
        }
        catch (JsonException e)
        {
            HttpManager.LogUnreadable(e);
            return null;
        }
    }
}
