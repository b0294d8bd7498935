using System.Text.Json;
using Lumo.App.Config;
using Lumo.App.Data;

namespace Lumo.AssetBundles;

// Start-up with the preload list, the manifest with the lists that it names, and the clean-up of the cache.
public partial class AssetManager
{
    public const string ManifestName = "manifest";
    public const string PreloadListName = "preload_asset_list";

    const int ManifestRefilled = 1, ManifestUnchanged = 0, ManifestFailed = -1;

    Task? _startUp;

    /// <summary>
    /// Returns at once; <see cref="ready"/> tells the end, which comes even when the preload list cannot be had.
    /// </summary>
    public void InitAssetManager()
    {
        if (_startUp != null) return;
        _startUp = StartUp();
        _startUp.Forget();
    }

    /// <returns>Whether <see cref="manifest"/> was filled anew.</returns>
    public async Task<bool> RefreshAssetManifest()
    {
        if (LocateNewestManifest() is not "" and var location)
        {
            var remoteVer = await HttpManager.Instance.GetRemoteAssetManifestVersion();
            if (remoteVer < 0) return false;
            if (!IsCachedAs(location, remoteVer) && await TryDownloadAsset(ManifestName) != AssetCode.Ok) return false;
        }
        return await FillManifest();
    }

    /// <returns>1 when <see cref="manifest"/> was filled anew, 0 when there was nothing to do, -1 on failure.</returns>
    public async Task<int> CheckAndRefreshManifest(int remoteVer)
    {
        var location = LocateNewestManifest();
        if (location == "") return ManifestUnchanged;
        if (remoteVer < 0) return ManifestFailed;
        if ((currentManifestVersion >= 1 && currentManifestVersion == remoteVer) || IsCachedAs(location, remoteVer))
            return ManifestUnchanged;
        return await TryDownloadAsset(ManifestName) == AssetCode.Ok && await FillManifest()
            ? ManifestRefilled
            : ManifestFailed;
    }

    /// <inheritdoc cref="CheckAndRefreshManifest(int)"/>
    public async Task<int> CheckAndRefreshManifest() =>
        await CheckAndRefreshManifest(await HttpManager.Instance.GetRemoteAssetManifestVersion());

    /// <summary>None unless <see cref="manifest"/> names the list and it can be read. Its bundle stays held.</summary>
    public Task<List<string>?> LoadStringList(string listAssetName) => LoadList<string>(listAssetName);

    /// <inheritdoc cref="LoadStringList"/>
    public Task<List<AssetConfig>?> LoadAssetConfigList(string listAssetName) => LoadList<AssetConfig>(listAssetName);

    /// <summary>Deletes the cached bundles and answers the bytes freed. What is loaded stays usable.</summary>
    public async Task<ResultWithData<long>> CleanLocalBundleData()
    {
        var result = new ResultWithData<long>();
        var folders = searchPath.Where(Directory.Exists).Select(path => new DirectoryInfo(path)).ToList();
        try
        {
            result.success = await Wait.OnWorker(() =>
            {
                // Unfinished files belong to downloads that are under way.
                var files = folders.SelectMany(folder => folder.GetFiles())
                    .Where(file => file.Extension != SafeFile.Unfinished);
                foreach (var file in files.Reverse())
                {
                    var size = file.Length;
                    file.Delete();
                    result.data += size;
                }
                return true;
            });
        }
        catch (Exception e) when (SafeFile.IsFileError(e))
        {
            EngineLog.Warn($"The cached bundles cannot be deleted: {e}");
        }
        return result;
    }

    static bool IsCachedAs(string location, int version) =>
        location.StartsWith(FilePrefix, StringComparison.Ordinal)
        && CheckAssetVersionManual(location[FilePrefix.Length..], version);

    static List<T>? ParseList<T>(string assetName, string text)
    {
        try
        {
            return JsonText.Read<List<T>>(text);
        }
        catch (JsonException e)
        {
            EngineLog.Warn($"{assetName} is no list: {e.Message}");
            return null;
        }
    }

    static bool CanSetFileTimes()
    {
        try
        {
            var probe = Path.Combine(Folders.Data, "lastModified.txt");
            File.WriteAllText(probe, "test");
            File.SetLastWriteTimeUtc(probe, new DateTime(1990, 4, 1, 12, 0, 0, DateTimeKind.Utc));
            return true;
        }
        catch (Exception e) when (SafeFile.IsFileError(e))
        {
            return false;
        }
    }

    async Task StartUp()
    {
        try
        {
            // A forced load would ask the user again and again for a list that exists nowhere.
            var missing = SearchAssetBundleForPath(PreloadListName) == ""
                && await TryDownloadAsset(PreloadListName) is NotFound or AssetCode.Download.NoAddress;
            var names = missing ? null : await ReadAndRelease<string>(PreloadListName);
            if (names == null) EngineLog.Warn("Cannot load preload assets list");

            await Task.WhenAll((names ?? []).Select(Preload));
            supportSetLastModified = CanSetFileTimes();
        }
        finally
        {
            ready = true;
        }
    }

    async Task Preload(string name)
    {
        if ((await LoadAssetAsync<EngineObject>(name)).asset.OrNull() is { } asset)
            preloadedAssets[name.ToLowerInvariant()] = asset;
    }

    /// <summary>
    /// The manifest is the one bundle whose download wins over the packaged copy, or it could never be refreshed.
    /// </summary>
    string LocateNewestManifest()
    {
        using var cached = TryOpen(CachePath(ManifestName), FileAccess.Read);
        using var packaged = TryOpen(Path.Combine(Folders.Packaged, GetFileName(ManifestName)), FileAccess.Read);
        return cached != null && GetAssetVersion(cached) >= GetAssetVersion(packaged)
            ? FilePrefix + CachePath(ManifestName)
            : SearchAssetBundleForPath(ManifestName);
    }

    async Task<bool> FillManifest()
    {
        if (await ReadAndRelease<AssetDescription?>(ManifestName) is not { } records) return false;
        manifest.Clear();
        foreach (var record in records)
        {
            if (record?.assetName != null) manifest.TryAdd(record.assetName.ToLowerInvariant(), record);
        }
        return true;
    }

    async Task<List<T>?> ReadAndRelease<T>(string assetName) =>
        await LoadText(assetName) is { } text ? ParseList<T>(assetName, text) : null;

    async Task<List<T>?> LoadList<T>(string listAssetName)
    {
        if (!manifest.ContainsKey(listAssetName.ToLowerInvariant())) return null;
        if ((await LoadAssetAsync<TextAsset>(listAssetName)).asset.OrNull() is { } list)
        {
            return ParseList<T>(list.Name, list.Text);
        }

        EngineLog.Info(lastError.ToString());
        return null;
    }
}
