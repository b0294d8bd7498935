using Lumo.NativeServices;

namespace Lumo;

/// <summary>Puts pictures and films of the web into the user's album. The answers are 0 or an error code.</summary>
public class LumoShare : Singleton<LumoShare>
{
    const int NoReply = -1, Busy = -2, Broken = -3, DownloadSeconds = 30;
    const string Folder = "sharetemp";

    WebCall? _downloadRequest;

    public Task<int> SaveImageToUserAlbum(string url) => Save(url, LumoShareManager.Instance.ShareSavePhotoToAlbum);

    public Task<int> SaveVideoToUserAlbum(string url) => Save(url, LumoShareManager.Instance.ShareSaveVideoToAlbum);

    public bool CopyContent(string content) => LumoShareManager.Instance.ShareCopyToClipboard(content);

    async Task<int> Save(string url, Func<string, Task<int>> save)
    {
        var download = await DownloadFileForShare(url);
        if (download.result != 0) return download.result;
        var code = await save(new Uri(download.path).AbsolutePath);
        SafeFile.TryDelete(download.path);
        LumoAnalyticService.Instance.LogEvent(LumoAnalyticConsts.FEED_SAVE_COUNT, "onclick_save", () => "");
        return code;
    }

    async Task<DownloadResult> DownloadFileForShare(string url)
    {
        if (_downloadRequest != null) return new(Busy, "");
        var path = Path.Combine(Folders.Data, Folder, Path.GetFileName(url));
        using var download = _downloadRequest = new WebCall("GET", url).Limit(DownloadSeconds).ToFile(path);
        await download.Send();
        _downloadRequest = null;
        return download.End switch
        {
            WebEnd.Ok => File.Exists(path) ? new(0, path) : new(Broken, ""),
            WebEnd.HttpError => new(-download.Status, ""),
            _ => new(NoReply, "")
        };
    }

    /// <param name="path">Empty without a file.</param>
    record struct DownloadResult(int result, string path);
}
