using Com.Orvin.Protobuf.World;
using Lumo.App.Panel;
using Lumo.AssetBundles;

namespace Lumo.App;

// Maps are fetched ahead of a visit, one at a time.
public partial class BackgroundChangeControl
{
    const int DownloadPatience = 1800, Downloading = -4, CheckError = -5, MobileData = 0;
    const float BannerSeconds = 8, ToastSeconds = 2;

    SceneDownload? _download;

    /// <summary>The three tell of every map's download, by the name of its scene.</summary>
    public event Action<string>? onStartDownloadScene;

    public event Action<string, float>? onDownloadingScene;

    /// <summary>While nobody listens, a banner tells the end.</summary>
    public event Action<string, SceneDownloadResult>? onEndDownloadScene;

    /// <summary>The scene that is being fetched; empty for none, also while a cancelled download ends.</summary>
    public string downloadingScene => _download is { Stop.IsCancellationRequested: false } download ? download.Map.AssetName : "";

    /// <summary>0 to 1.</summary>
    public float downloadingProgress => _download?.Progress ?? 0;

    /// <summary>Returns at once. Another map's download is cancelled first.</summary>
    public void DownloadScene(MapInfo mapInfo)
    {
        if (mapInfo.AssetName != downloadingScene) Download(mapInfo).Forget();
    }

    /// <summary>
    /// 0 when it is there, -1 missing, -2 outdated, -3 the check failed, -4 it is on its way, -5 another error.
    /// </summary>
    public async Task<int> CheckDownloadStatus(string assetName)
    {
        if (assetName != "" && assetName == downloadingScene) return Downloading;
        try
        {
            return await AssetManager.Instance.CheckAsset(assetName);
        }
        catch (IOException e)
        {
            EngineLog.Error($"CheckDownloadStatus: {e.Message}");
            return CheckError;
        }
    }

    public async Task CancelDownloadScene()
    {
        if (_download is not { } download) return;
        download.Stop.Cancel();
        await download.Ended.Task;
    }

    async Task Download(MapInfo map)
    {
        // Of those who wait for the end of another one, the last goes on.
        while (_download != null) await CancelDownloadScene();
        var download = _download = new(map);
        var assets = AssetManager.Instance;
        assets.onLoadingAsset += Report;
        var result = SceneDownloadResult.failed;
        try
        {
            WarnOfMobileData().Forget();
            onStartDownloadScene?.Invoke(map.AssetName);
            result = (await assets.DownloadAsset(map.AssetName, download.Stop.Token, DownloadPatience)).asset switch
            {
                AssetDownloadResult.success => SceneDownloadResult.success,
                AssetDownloadResult.canceled => SceneDownloadResult.cancel,
                _ => SceneDownloadResult.failed
            };
        }
        finally
        {
            assets.onLoadingAsset -= Report;
            _download = null;
            if (onEndDownloadScene != null) onEndDownloadScene(map.AssetName, result);
            else if (result != SceneDownloadResult.cancel) TellEnd(map, result == SceneDownloadResult.success);
            download.Ended.SetResult();
        }

        void Report(string assetName, float progress)
        {
            if (assetName != map.AssetName) return;
            download.Progress = progress;
            onDownloadingScene?.Invoke(assetName, progress);
        }
    }

    static async Task WarnOfMobileData()
    {
        if (await HttpManager.Instance.IsConnectionWifi() == MobileData)
            UIDialogManager.Instance.Toast(
                Locale.GetText(LocaleKey.BackgroundChangeControl_DownloadScene_Toast), ToastSeconds);
    }

    static void TellEnd(MapInfo map, bool success) => UINotificationManager.Instance.CreateNotification(new()
    {
        notiType = UINotificationType.Single,
        picture = map.Thumbnail,
        countdown = BannerSeconds,
        agreeCallback = UINotificationData.Leave,
        title = Locale.GetText(success
            ? LocaleKey.BackgroundChangeControl_OnDownloadFinish_d_title
            : LocaleKey.BackgroundChangeControl_OnDownloadFinish_d_title1),
        content = Locale.GetText(success
            ? LocaleKey.BackgroundChangeControl_OnDownloadFinish_d_content
            : LocaleKey.BackgroundChangeControl_OnDownloadFinish_d_content1, map.Name),
    });

    sealed class SceneDownload(MapInfo map)
    {
        public MapInfo Map => map;

        public CancellationTokenSource Stop { get; } = new();

        public TaskCompletionSource Ended { get; } = new();

        public float Progress { get; set; }
    }
}
