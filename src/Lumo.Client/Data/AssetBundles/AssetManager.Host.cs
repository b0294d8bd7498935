namespace Lumo.AssetBundles;

// Single requests to the content host: is a cached file current, and fetching one. Failures come as an AssetCode.
public partial class AssetManager
{
    const int RequestSeconds = 30;
    const string VersionHeader = "x-oss-meta-lumo-ver";

    /// <summary>
    /// Compares a cached file with the host's, unless its stamp says that nothing changed. Stamps it when the stream
    /// can write.
    /// </summary>
    public async Task<AssetFileCheckResult> CheckAssetBundleFile(
        Stream? stream, string? assetName, string? filePath, CancellationToken cancellationToken = default)
    {
        if (stream == null || string.IsNullOrEmpty(assetName)) return new() { result = AssetCode.Check.MissingInput };
        if (!stream.CanRead) return new();
        if (!CheckMagicNumber(stream)) return new() { result = AssetCode.Check.NoBundle };
        if (!File.Exists(filePath)) return new() { result = AssetCode.Check.MissingInput };
        if (ReadVersionAndLastCheckTime(stream, out var version, out var stamp) != 0) return new();
        if (!alwaysCheck && lastCheckTime != startRefTime && stamp == lastCheckTime)
            return new() { result = AssetCode.Ok, version = version };

        // A time that is announced while the request is under way may stand for newer content than the answer.
        var announced = lastCheckTime;
        using var head = Request("HEAD", assetName, RequestSeconds);
        await head.Send(cancellationToken);
        if (Failure(head, AssetCode.Check.NetworkError) is { } failure) return new() { result = failure };
        if (!int.TryParse(head.Reply(VersionHeader), out var hosted)
            || !long.TryParse(head.Reply("Content-Length"), out var size))
            return new() { result = AssetCode.Check.BadReply };

        var current = hosted == version && size == stream.Length;
        if (current && stamp != announced) WriteLastCheckTime(stream, announced);
        return Verdict(assetName, current, hosted);
    }

    /// <summary>Compares the version of a loaded bundle with the host's.</summary>
    public async Task<AssetFileCheckResult> CheckAssetBundleFile(
        long version, string? assetName, CancellationToken cancellationToken = default)
    {
        if (string.IsNullOrEmpty(assetName)) return new() { result = AssetCode.Check.MissingInput };
        using var head = Request("HEAD", assetName, RequestSeconds);
        await head.Send(cancellationToken);
        if (Failure(head, AssetCode.Check.NetworkError) is { } failure) return new() { result = failure };
        return int.TryParse(head.Reply(VersionHeader), out var hosted)
            ? Verdict(assetName, hosted == version, hosted)
            : new() { result = AssetCode.Check.NetworkError };
    }

    /// <summary>
    /// One attempt to fetch a bundle into the cache. An earlier copy stays until the new one is whole.
    /// </summary>
    /// <param name="timeout">Seconds for the whole request.</param>
    public async Task<int> TryDownloadAsset(
        string assetName, AssetLoadingInfo? loadingInfo = null, CancellationToken cancellationToken = default,
        int timeout = RequestSeconds)
    {
        EngineLog.Info("Download Asset: " + assetName);
        if (string.IsNullOrEmpty(contentUrl)) return AssetCode.Download.NoAddress;
        SafeFile.TryDelete(Path.Combine(CacheFolder, GetDecryptedBundleFileName(assetName)));

        var (path, announced) = (CachePath(assetName), lastCheckTime);
        using var get = Request("GET", assetName, timeout).ToFile(path);
        var sending = get.Send(cancellationToken);
        while (!sending.IsCompleted)
        {
            if (!cancellationToken.IsCancellationRequested) ExecuteOnLoadProgress(assetName, loadingInfo, get.Progress);
            await Wait.Frame();
        }
        if (get.NotStored)
        {
            // Another download may have moved the cache meanwhile.
            return path != CachePath(assetName) || LeaveCache()
                ? await TryDownloadAsset(assetName, loadingInfo, cancellationToken, timeout)
                : AssetCode.Download.NotStored;
        }

        if (Failure(get, AssetCode.Download.NetworkError) is { } failure) return failure;
        if (Stamp(path, get.Reply(VersionHeader), announced)) return AssetCode.Ok;
        SafeFile.TryDelete(path);
        return AssetCode.Download.Incomplete;
    }

    /// <summary>
    /// Whether a load would have to download: <see cref="AssetCode.Ok"/> or one of <see cref="AssetCode.State"/>.
    /// </summary>
    public async Task<int> CheckAsset(string assetName)
    {
        var location = SearchAssetBundleForPath(assetName);
        EngineLog.Info("Path:" + location);
        if (location.StartsWith(PackagedPrefix, StringComparison.Ordinal)) return AssetCode.Ok;
        if (location == "") return AssetCode.State.NoCopy;

        var path = location[FilePrefix.Length..];
        var loaded = TryGetLoadedAssetBundleInfo(assetName);
        using var file = loaded == null ? TryOpen(path, FileAccess.Read) : null;
        var check = loaded == null
            ? await CheckAssetBundleFile(file, assetName, path)
            : await CheckAssetBundleFile(loaded.version, assetName);
        return check.result switch
        {
            AssetCode.Ok => AssetCode.Ok,
            AssetCode.Check.Stale or AssetCode.Check.NoBundle => AssetCode.State.NeedsDownload,
            _ => AssetCode.State.CheckFailed
        };
    }

    /// <summary>Fetches a bundle ahead of its use. The outcome is the result's asset; its code is always 0.</summary>
    public async Task<AssetLoadResult<AssetDownloadResult>> DownloadAsset(
        string assetName, CancellationToken token, int timeout = RequestSeconds)
    {
        var code = await TryDownloadAsset(assetName, null, token, timeout);
        if (code == AssetCode.Ok) return new(0, AssetDownloadResult.success);
        if (code == AssetCode.Canceled) return new(0, AssetDownloadResult.canceled);
        EngineLog.Info("????：" + code);
        return new(0, AssetDownloadResult.failed);
    }

    static int? Failure(WebCall request, int networkError) => request.End switch
    {
        WebEnd.Aborted => AssetCode.Canceled,
        WebEnd.NoReply => networkError,
        _ => request.Status < 300 ? null : request.Status
    };

    static AssetFileCheckResult Verdict(string assetName, bool current, int hosted)
    {
        if (!current) EngineLog.Info("Asset file not up-to-date: " + assetName);
        return new() { result = current ? AssetCode.Ok : AssetCode.Check.Stale, version = hosted };
    }

    /// <summary>
    /// A stamp spares all later checks, so only a bundle of the version that the host named gets one.
    /// </summary>
    static bool Stamp(string path, string? hostedVersion, DateTime time)
    {
        using var file = TryOpen(path, FileAccess.ReadWrite);
        return file is { Length: >= dataOffset } && CheckMagicNumber(file)
            && (!int.TryParse(hostedVersion, out var version) || CheckAssetVersionManual(file, version))
            && WriteLastCheckTime(file, time) == 0;
    }

    WebCall Request(string verb, string assetName, int seconds) =>
        new WebCall(verb, $"{ProcessContentUrl(contentUrl).TrimEnd('/')}/{GetFileName(assetName)}").Exact()
            .Limit(seconds);

    public class AssetFileCheckResult
    {
        /// <summary>
        /// <see cref="AssetCode.Ok"/>, one of <see cref="AssetCode.Check"/>, cancelled, or an HTTP status.
        /// </summary>
        public int result = AssetCode.Check.Unreadable;

        /// <summary>The host's; the file's when the host was not asked.</summary>
        public long version;
    }
}
