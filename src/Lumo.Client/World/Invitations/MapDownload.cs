using Lumo.App.Panel;

namespace Lumo;

/// <summary>
/// Follows the download behind an invitation and accepts when it has succeeded. It belongs to the record and not to a
/// banner, so that it hears the download from its start and acts once, whichever banners show the record meanwhile.
/// </summary>
sealed class MapDownload
{
    const int Drop = 1, Save = 2;

    readonly IMapInvitation _invitation;
    SceneDownloadResult? _earlyResult;
    bool _downloadComplete = true, _queued;

    public MapDownload(UINotificationData record)
    {
        Record = record;
        _invitation = record.data as IMapInvitation
            ?? throw new ArgumentException("A download banner needs its invitation.", nameof(record));
        _invitation.onStartDownloadScene += StartDownloading;
        _invitation.onDownloadingScene += Downloading;
        _invitation.onEndDownloadScene += FinishDownloading;
    }

    public UINotificationData Record { get; }

    public float Progress { get; private set; }

    /// <summary>The banner was swiped away, replaced or removed: the end of the download accepts nothing.</summary>
    public bool Abandoned { get; private set; }

    public void OnQueued()
    {
        _queued = true;
        if (_earlyResult is { } result) FinishDownloading(_invitation.AssetName, result);
    }

    public async Task CancelDownloading()
    {
        if (Abandoned) return;
        Abandoned = true;
        try
        {
            if (!_downloadComplete) await _invitation.CancelDownloadScene();
        }
        finally
        {
            StopListening();
        }
    }

    /// <summary>For the manager's sign that a record is taken away; none stands for all.</summary>
    public void OnWithdrawn(UINotificationData? record)
    {
        if (record == null || record == Record) CancelDownloading().Forget();
    }

    void StartDownloading(string assetName)
    {
        if (!IsOwn(assetName, "Start", _invitation.AssetName)) return;
        _downloadComplete = false;
        Log("Started downloading " + assetName);
    }

    void Downloading(string assetName, float progress)
    {
        if (IsOwn(assetName, "Downloading", _invitation.AssetName)) (_downloadComplete, Progress) = (false, progress);
    }

    void FinishDownloading(string assetName, SceneDownloadResult result)
    {
        if (!IsOwn(assetName, "End", _invitation.MapName)) return;
        if (!_queued)
        {
            // A cancellation this early is that of the download which this one replaces.
            if (result != SceneDownloadResult.cancel) (_earlyResult, _downloadComplete) = (result, true);
            return;
        }

        Log($"Finished with result {result}");
        _downloadComplete = true;
        StopListening();
        if (result == SceneDownloadResult.success) Progress = 1;

        if (Abandoned) ToastFailure(result, Outcome.Plain);
        else if (_invitation.ConfigChanged) AskAboutEdits(result);
        else Conclude(result, null).Forget();
    }

    void AskAboutEdits(SceneDownloadResult result) => UIDialogManager.Instance.ShowDialog3Buttons(
        Locale.GetText(LocaleKey.UINotificationDownload_FinishDownloading_ShowDialog3Buttons),
        Locale.GetText(LocaleKey.UINotificationDownload_FinishDownloading_ShowDialog3Buttons1),
        Locale.GetText(LocaleKey.UINotificationDownload_FinishDownloading_ShowDialog3Buttons2),
        Locale.GetText(LocaleKey.UINotificationDownload_FinishDownloading_ShowDialog3Buttons3),
        Locale.GetText(LocaleKey.UINotificationDownload_FinishDownloading_ShowDialog3Buttons4),
        answer =>
        {
            if (answer is Drop or Save) Conclude(result, answer).Forget();
            else if (result == SceneDownloadResult.success) Leave();
        });

    /// <param name="edits">What to do with unsaved edits first.</param>
    async Task Conclude(SceneDownloadResult result, int? edits)
    {
        try
        {
            if (edits == Save && !await _invitation.SaveSelf()) return;
            if (edits == Drop) await _invitation.Undo();
            if (result == SceneDownloadResult.success) await _invitation.AcceptInvite();
            else ToastFailure(result, edits == Save ? Outcome.Saved : edits == Drop ? Outcome.Dropped : Outcome.Plain);
        }
        finally
        {
            Leave();
        }
    }

    void Leave() => UINotificationManager.Instance.Dismiss(Record, ignoreCall: true);

    void StopListening()
    {
        _invitation.onStartDownloadScene -= StartDownloading;
        _invitation.onDownloadingScene -= Downloading;
        _invitation.onEndDownloadScene -= FinishDownloading;
    }

    bool IsOwn(string assetName, string step, string ownName)
    {
        if (assetName != _invitation.AssetName) Log($"Wrong {step} map: [{assetName}, {ownName}]");
        return assetName == _invitation.AssetName;
    }

    void Log(string line) => DebugTool.D(line, this, DebugTool.Type.Warning);

    static void ToastFailure(SceneDownloadResult result, Outcome keys)
    {
        if (result == SceneDownloadResult.success) return;
        UIDialogManager.Instance.Toast(
            Locale.GetText(result == SceneDownloadResult.cancel ? keys.Cancelled : keys.Failed));
    }

    sealed record Outcome(string Cancelled, string Failed)
    {
        public static readonly Outcome Plain = new(
            LocaleKey.UINotificationDownload_FinishDownloading_Toast,
            LocaleKey.UINotificationDownload_FinishDownloading_Toast1);

        public static readonly Outcome Saved = new(
            LocaleKey.UINotificationDownload_FinishDownloading_ShowDialog3Buttons_Toast,
            LocaleKey.UINotificationDownload_FinishDownloading_ShowDialog3Buttons_Toast1);

        public static readonly Outcome Dropped = new(
            LocaleKey.UINotificationDownload_FinishDownloading_ShowDialog3Buttons_Toast2,
            LocaleKey.UINotificationDownload_FinishDownloading_ShowDialog3Buttons_Toast3);
    }
}
