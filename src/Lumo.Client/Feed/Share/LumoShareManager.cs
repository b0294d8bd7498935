namespace Lumo;

/// <summary>The platform's album and clipboard. Without its plug-in every save answers -1.</summary>
public class LumoShareManager : Singleton<LumoShareManager>
{
    public const string PlugInClass = "com.orvin.lumoshare.LumoShareBridge";

    const int NoPlugIn = -1;

    readonly IPlugIn? _managerObject;

    public LumoShareManager()
    {
        if (PlugIns.Find(PlugInClass) is not { } bridge)
        {
            EngineLog.Error("LumoShareBridge class not found");
            return;
        }

        _managerObject = bridge.Call("getInstance") as IPlugIn;
        if (_managerObject == null) EngineLog.Warn("LumoShareBridge object is null");
        _managerObject?.Call("init");
    }

    /// <param name="photoUrl">The path of a local file, as in a file address.</param>
    public Task<int> ShareSavePhotoToAlbum(string photoUrl) => Save("shareSaveLocalImageToAlbum", photoUrl);

    /// <inheritdoc cref="ShareSavePhotoToAlbum"/>
    public Task<int> ShareSaveVideoToAlbum(string videoUrl) => Save("shareSaveLocalVideoToAlbum", videoUrl);

    public bool ShareCopyToClipboard(string content)
    {
        _managerObject?.Call("shareCopyToClipboard", content);
        return _managerObject != null;
    }

    async Task<int> Save(string method, string path)
    {
        if (await Wait.OnWorker(() => _managerObject?.Call(method, path, "")) is not int code) return NoPlugIn;
        EngineLog.Info($"{method}: {code}");
        return code;
    }
}
