using Lumo.App.Net;
using Lumo.App.Panel;
using Lumo.App.Update;

namespace Lumo.App;

// Looks for a newer version while the program runs.
public partial class App
{
    /// <summary>How often a request is made before the user is told.</summary>
    const int Attempts = 3;

    const int VersionUnknown = -1, UpToDate = 0, Outdated = 1;

    /// <summary>In seconds of <see cref="Clock.Real"/>.</summary>
    public float lastCheckedTime;

    /// <summary>A return from the background checks only when the last check is older than this.</summary>
    public float checkTimeOut = 120;

    /// <summary>Every return from the background checks.</summary>
    public bool needVersionCheckOnReturn;

    bool _checking;

    public partial void CheckVersions()
    {
        if (!_checking) RunCheck().Forget();
    }

    /// <returns>-1 when the latest version is unknown, 0 when this is it, 1 when the update flow has ended.</returns>
    public async Task<int> DoCheckAppVersionManual()
    {
        if (await ReloadVersion() is not { } latest) return VersionUnknown;

        EngineLog.Info($"AppVer: displayVersion:{latest.displayVersion}");
        EngineLog.Info($"AppVer: version:{latest.version}");
        EngineLog.Info($"AppVer: download link:{latest.downloadLink}");
        if (!IsNewer(latest)) return UpToDate;

        if (await AppUpdater.UpdateAppVersion(latest))
        {
            LumoNetworkManager.Instance.StopHeartBeat();
            await Wait.Seconds(int.MaxValue);
        }
        return Outdated;
    }

    /// <summary>
    /// Rooms and maps await this before they open. Each bundle is checked as it loads, so it ends at once.
    /// </summary>
    public Task DoCheckManifest() => Task.CompletedTask;

    protected override void OnPaused(bool paused)
    {
        if (paused || !ServerAddress.isInited) return;
        if (needVersionCheckOnReturn || (float)Clock.Real - lastCheckedTime > checkTimeOut) CheckVersions();
        ServerMetaData.GetServerTime(retry: false).Forget();
    }

    static bool IsNewer(AppVersionInfo latest) =>
        VersionTool.compareVersion($"{latest.version}", BuildInfo.Instance.VersionCode) > 0;

    static async Task<AppVersionInfo?> ReloadVersion()
    {
        for (var attempt = 0; attempt < Attempts; attempt++)
        {
            await AppVersionInfo.Reload();
            if (AppVersionInfo.Current is { } latest) return latest;
        }

        // The box on screen may be that of another download, which would never call back here.
        var errors = UIErrorManager.Instance;
        errors.DownloadError("", null);
        await Wait.Until(() => !errors.downloadErrorDialogCreated);
        return null;
    }

    async Task RunCheck()
    {
        _checking = true;
        try
        {
            var result = await DoCheckAppVersionManual();
            EngineLog.Info($"Checking app version, result = {result}");
            if (result == UpToDate) await DoCheckManifest();
        }
        finally
        {
            (lastCheckedTime, _checking) = ((float)Clock.Real, false);
        }
    }
}
