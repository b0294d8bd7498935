namespace Lumo.AssetBundles;

/// <summary>For `UIDialogManager` and `UIErrorManager`, which do not exist yet.</summary>
static class PendingDialogs
{
    public static void ShowLoadingDialog() => EngineLog.Info("Loading");

    public static void CloseLoadingDialog() => EngineLog.Info("Loaded");

    public static void DownloadError(string message, Action<int> answered) => Wait.Seconds(1).GetAwaiter().OnCompleted(() => answered(0));

    public static void DownloadErrorWithCancel(string message, Action<int> answered) => answered(1);
}
