namespace Lumo;

/// <summary>
/// Shows the progress of a <see cref="MapDownload"/>. It has no time-out; leaving cancels the download.
/// </summary>
public class UINotificationDownload : UINotificationBase
{
    public Image progress;

    MapDownload? _download;

    public override void Init(UINotificationData data)
    {
        _download = UINotificationManager.Instance.Download;
        base.Init(data);
        OnFrame();
    }

    public override void PlayExitAnimation(bool ignoreCall)
    {
        base.PlayExitAnimation(ignoreCall);
        _download?.CancelDownloading().Forget();
    }

    protected override void OnFrame() => progress.FillAmount = _download?.Progress ?? 0;
}
