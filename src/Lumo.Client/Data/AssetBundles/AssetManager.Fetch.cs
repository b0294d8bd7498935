using Lumo.App.Panel;

namespace Lumo.AssetBundles;

// How a load gets at a current file: which copy it takes, how often it tries, and what it asks the user.
public partial class AssetManager
{
    const int DownloadAttempts = 2, CheckAttempts = 3;
    const int CancelAnswer = 1, NotFound = 404;

    /// <summary>
    /// After this many dialogs about a file that the host does not have, even a forced load may be cancelled.
    /// </summary>
    const int ForcedRoundsForMissingFile = 2;

    /// <summary>The error dialog that is up; true when the user cancels.</summary>
    Task<bool>? _question;

    string CachePath(string assetName) => Path.Combine(CacheFolder, GetFileName(assetName));

    static FileStream? TryOpen(string path, FileAccess access)
    {
        try
        {
            return new FileStream(path, FileMode.Open, access, FileShare.ReadWrite | FileShare.Delete);
        }
        catch (Exception e) when (SafeFile.IsFileError(e))
        {
            return null;
        }
    }

    static int OpenInto(AssetBundleImage image, string path, FileAccess access)
    {
        image.stream?.Dispose();
        image.stream = TryOpen(path, access);
        if (image.stream != null) return AssetCode.Ok;
        EngineLog.Error("Stream is NULL. This should not happen! asset = " + image.name);
        return AssetCode.NoStream;
    }

    /// <summary>
    /// A damaged copy can have the right version, size and stamp: were it kept, no later load would replace it.
    /// </summary>
    int Damaged(LoadJob job, int code)
    {
        SafeFile.TryDelete(CachePath(job.Name));
        return code;
    }

    static string Detail(string key, string assetName, int code) =>
        Locale.GetText(key, BitConverter.ToInt32(SHA256String(assetName)).ToString(), code.ToString());

    /// <summary>Leaves the open file and its version in the image.</summary>
    async Task<int> FindCurrentFile(LoadJob job, AssetBundleImage image)
    {
        var name = image.name.Trim();
        var location = name == ManifestName ? LocateNewestManifest() : SearchAssetBundleForPath(job.Name);
        if (location == "")
        {
            if (await DownloadWithDialogs(job, replacing: false) is not AssetCode.Ok and var failure) return failure;
            location = FilePrefix + CachePath(job.Name);
        }

        var packaged = location.StartsWith(PackagedPrefix, StringComparison.Ordinal);
        var path = packaged
            ? Path.Combine(Folders.Packaged, location[PackagedPrefix.Length..])
            : location[FilePrefix.Length..];
        if (OpenInto(image, path, packaged ? FileAccess.Read : FileAccess.ReadWrite) != AssetCode.Ok)
            return AssetCode.NoStream;
        if (name == ManifestName) currentManifestVersion = GetAssetVersion(image.stream);
        if (packaged || name is ManifestName or PreloadListName) return AssetCode.Ok;
        if (job.Mode != AssetLoadMode.Local) return await BringUpToDate(job, image, path);
        image.version = GetAssetVersion(image.stream);
        return AssetCode.Ok;
    }

    /// <summary>Asks the content host about the open copy, and replaces one that is not the newest.</summary>
    async Task<int> BringUpToDate(LoadJob job, AssetBundleImage image, string path)
    {
        var check = await CheckWithDialogs(job, image.stream!, path);
        image.version = check.version;
        if (check.result == AssetCode.Check.Unreadable) return Damaged(job, check.result);

        // The input is missing when a clean-up has taken the file away meanwhile.
        if (check.result is not (AssetCode.Check.Stale or AssetCode.Check.NoBundle or AssetCode.Check.MissingInput))
            return check.result;
        image.stream!.Dispose();
        var code = await DownloadWithDialogs(job, replacing: true);
        if (code == AssetCode.Ok) code = OpenInto(image, CachePath(job.Name), FileAccess.ReadWrite);
        if (code == AssetCode.Ok) image.version = GetAssetVersion(image.stream);
        return code;
    }

    async Task<int> DownloadWithDialogs(LoadJob job, bool replacing)
    {
        for (var attempt = 1; ; attempt++)
        {
            var code = await TryDownloadAsset(job.Name, job.Info, job.Stop);
            if (code is AssetCode.Ok or AssetCode.Canceled) return code;
            if (attempt % DownloadAttempts != 0) continue;
            if (job.Mode is AssetLoadMode.Silent or AssetLoadMode.Local) return code;

            var mayCancel = MayCancel(job, code, attempt / DownloadAttempts);
            var key = (replacing, mayCancel) switch
            {
                (false, false) => LocaleKey.AssetManager_LoadAssetAsync_additionalError,
                (false, true) => LocaleKey.AssetManager_LoadAssetAsync_additionalError1,
                (true, false) => LocaleKey.AssetManager_LoadAssetAsync_additionalError3,
                (true, true) => LocaleKey.AssetManager_LoadAssetAsync_additionalError4
            };
            var detail = code == AssetCode.Download.NetworkError ? "" : Detail(key, job.Name, code);
            if (await UserCancels(job, code, detail, mayCancel)) return code;
        }
    }

    async Task<AssetFileCheckResult> CheckWithDialogs(LoadJob job, Stream file, string path)
    {
        for (var attempt = 1; ; attempt++)
        {
            var check = await CheckAssetBundleFile(file, job.Name, path, job.Stop);
            if (check.result is not (> 0 or AssetCode.Check.NetworkError)) return check;
            if (attempt % CheckAttempts != 0) continue;

            var detail = Detail(LocaleKey.AssetManager_LoadAssetAsync_additionalError2, job.Name, check.result);
            if (await UserCancels(job, check.result, detail, MayCancel(job, check.result, attempt / CheckAttempts)))
                return new() { result = AssetCode.Canceled };
        }
    }

    static bool MayCancel(LoadJob job, int code, int round) =>
        job.Mode != AssetLoadMode.Force || code == AssetCode.Download.NotStored
        || (code == NotFound && round > ForcedRoundsForMissingFile);

    /// <summary>
    /// Without a connection many loads fail together: all of them take the answer to the one dialog that is up.
    /// </summary>
    async Task<bool> UserCancels(LoadJob job, int code, string detail, bool mayCancel)
    {
        if (_question is not { IsCompleted: false }) _question = Ask(code, detail, mayCancel);
        var canceled = await _question;
        EngineLog.Info("Download Error: " + job.Name);
        return canceled && mayCancel;
    }

    static async Task<bool> Ask(int code, string detail, bool mayCancel)
    {
        var errors = UIErrorManager.Instance;
        int? answer = null;
        if (code == AssetCode.Download.NotStored) errors.DownloadNotStored(button => answer = button);
        else if (mayCancel) errors.DownloadErrorWithCancel(detail, button => answer = button);
        else errors.DownloadError(detail, button => answer = button);

        // No answer comes when the dialog that is up is somebody else's, or when none can be shown: then nobody could
        // cancel either.
        var shown = errors.downloadErrorDialogCreated;
        if (shown) await Wait.Until(() => answer != null || !errors.downloadErrorDialogCreated);
        else await Wait.Seconds(1, real: true);
        return !shown || answer == CancelAnswer;
    }
}
