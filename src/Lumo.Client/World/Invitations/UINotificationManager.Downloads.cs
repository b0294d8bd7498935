namespace Lumo;

// The banner that shows how a map is downloaded.
public partial class UINotificationManager
{
    /// <summary>Of the last download banner; there is one at a time.</summary>
    internal MapDownload? Download { get; private set; }

    /// <summary>
    /// Replaces the download banner, a frame later. Start the download right after this call, without awaiting it.
    /// </summary>
    public async Task CreateNotificationDownload(UINotificationData? data)
    {
        if (Download is { } former)
        {
            former.CancelDownloading().Forget();
            RemoveNotification(former.Record);
            Withdrawn -= former.OnWithdrawn;
        }

        if (data == null || !_group) return;
        var download = Download = new MapDownload(data);
        Withdrawn += download.OnWithdrawn;
        await Wait.Frame();
        if (download.Abandoned) return;
        Enqueue(data, UINotificationType.Download, nameof(UINotificationDownload));
        download.OnQueued();
    }
}
