namespace Lumo.AssetBundles;

/// <summary>Finds, checks, downloads and loads every asset that lives in a bundle.</summary>
public partial class AssetManager : MonoSingleton<AssetManager>
{
    /// <summary>Begins the location of a file in the program's package; the file's name follows.</summary>
    public const string PackagedPrefix = "bsa|";

    /// <summary>Begins the location of a downloaded file; its full path follows.</summary>
    public const string FilePrefix = "fs|";

    /// <summary>Base address of the content host; it may hold "&lt;platform&gt;".</summary>
    public string contentUrl = "";

    public OnStartLoadAsset? onStartLoadAsset;
    public OnLoadingAsset? onLoadingAsset;
    public OnFinishLoadAsset? onFinishLoadAsset;

    /// <summary>Folders that hold downloaded bundles.</summary>
    public List<string> searchPath = [];

    /// <summary>By lower-case asset name.</summary>
    public Dictionary<string, AssetDescription> manifest = [];

    /// <summary>By lower-case asset name. They are handed out without a reference and never unloaded.</summary>
    public Dictionary<string, EngineObject> preloadedAssets = [];

    public int currentManifestVersion;

    /// <summary>The server's last change of content. A cached file with this stamp is current without asking.</summary>
    public DateTime lastCheckTime = startRefTime;

    /// <summary>The freshness check asks the content host whatever the stamps say.</summary>
    public bool alwaysCheck;

    public bool supportSetLastModified;
    public int lastError = -10000;

    DirectoryInfo? _temporaryCache;

    /// <summary>True once the preloaded assets are there.</summary>
    public bool ready { get; private set; }

    /// <summary>Where downloads go.</summary>
    string CacheFolder => searchPath[0];

    /// <summary>
    /// The location of an asset's bundle, empty when there is no local copy. A packaged copy wins over a downloaded
    /// one.
    /// </summary>
    public string SearchAssetBundleForPath(string assetName)
    {
        var name = GetFileName(assetName);
        if (File.Exists(Path.Combine(Folders.Packaged, name))) return PackagedPrefix + name;
        return searchPath.Select(folder => Path.Combine(folder, name)).FirstOrDefault(File.Exists) is { } path
            ? FilePrefix + path
            : "";
    }

    public void SetEnableAlwaysCheck(bool alwaysCheckFromServer) => alwaysCheck = alwaysCheckFromServer;

    /// <summary>From milliseconds since 1970, cut to the whole seconds that a stamp can hold.</summary>
    public void SetLastCheckTime(long lastCheckTimeFromServer) =>
        lastCheckTime = zeroTime.AddSeconds(Math.Clamp(lastCheckTimeFromServer / 1000, 0, uint.MaxValue));

    public int GetLastError() => lastError;

    public bool CheckAssetMinAppVersion(Stream? stream) =>
        BuildInfo.GetIntVersionCode() >= GetAssetMinAppVersion(stream);

    public bool CheckAssetMinAppVersionFromManifest(string? assetName) =>
        !string.IsNullOrEmpty(assetName) && manifest.TryGetValue(assetName.ToLowerInvariant(), out var record)
        && BuildInfo.GetIntVersionCode() >= record.minAppVer;

    public bool CheckAssetVersionFromManifest(Stream stream, string assetName)
    {
        if (manifest.TryGetValue(assetName.ToLowerInvariant(), out var record))
            return record.location == 0 || CheckAssetVersionManual(stream, record.version);

        EngineLog.Warn("Asset not found in manifest: " + assetName);
        return false;
    }

    public bool CheckAssetVersionFromManifest(string filePath, string assetName) =>
        CheckFile(filePath, file => CheckAssetVersionFromManifest(file, assetName));

    protected override void OnCreated()
    {
        searchPath.Add(Path.Combine(Folders.Data, "bundles"));
        SafeFile.RemoveUnfinished(CacheFolder);
    }

    protected override void OnDestroyed()
    {
        preloadedAssets.Clear();
        if (_temporaryCache is { Exists: true }) _temporaryCache.Delete(recursive: true);
    }

    /// <summary>The data folder takes no bundles, so those of this run go elsewhere.</summary>
    /// <returns>False when they already do, or cannot.</returns>
    bool LeaveCache()
    {
        if (_temporaryCache != null) return false;
        EngineLog.Warn($"{CacheFolder} takes no files. What is downloaded now is not kept after this run.");
        try
        {
            _temporaryCache = Directory.CreateTempSubdirectory("lumo-bundles-");
            searchPath.Insert(0, _temporaryCache.FullName);
            return true;
        }
        catch (Exception e) when (SafeFile.IsFileError(e))
        {
            EngineLog.Warn(e.Message);
            return false;
        }
    }
}
