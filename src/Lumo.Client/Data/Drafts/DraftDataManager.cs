using Lumo.App.Panel;
using static Lumo.App.Data.DraftIndex;

namespace Lumo.App.Data;

/// <summary>
/// The photos and videos that the signed-in user keeps on this device. All users share the two folders; each has an
/// index. A draft whose save reported success outlives a killed program; a failed save changes nothing.
/// </summary>
public class DraftDataManager : Singleton<DraftDataManager>
{
    /// <summary>Another window may be about to save one.</summary>
    static readonly TimeSpan LongestSave = TimeSpan.FromMinutes(10);

    OrderedDictionary<string, DraftData> _draftDict = [];
    DraftIndex? _index;

    public DraftDataManager()
    {
        foreach (var folder in (string[])[ContentFolder, IconFolder])
        {
            Attempt(() => Directory.CreateDirectory(folder));
            SafeFile.RemoveUnfinished(folder, age: LongestSave);
        }
    }

    /// <summary>A draft is new, or has changed.</summary>
    public event Action? Stored;

    /// <summary>Media files and the thumbnails of videos.</summary>
    public static string ContentFolder => Path.Combine(Folders.Shared, "draftContent");

    public static string IconFolder => Path.Combine(Folders.Shared, "draftPhoto");

    /// <summary>By the name of the media file, the oldest first.</summary>
    public IReadOnlyDictionary<string, DraftData> DraftDict => _draftDict;

    /// <summary>The index of the user of the last <see cref="Init()"/>.</summary>
    public string? draftDataPath => _index?.FilePath;

    /// <summary>Loads the drafts of the signed-in user; does nothing without one.</summary>
    public void Init()
    {
        if (DataManager.Instance.userInfo is not { } user) return;
        Init(user.id);
        NewWork.Recover().Forget();
    }

    /// <summary>
    /// Loads the drafts of this user and leaves out those whose photo or video is gone. Of a damaged one the texts are
    /// still there, and it says so when it is opened.
    /// </summary>
    public void Init(long userId)
    {
        (_index, _draftDict) = (new DraftIndex(userId), []);
        foreach (var draft in _index.Load().Where(IsThere))
        {
            if (_draftDict.TryAdd(draft.assetName!, draft)) Attempt(() => Mend(draft));
        }

        if (_index.NeedsSaving) Save();
    }

    /// <summary>
    /// Adds what another window has kept meanwhile, in which the same user was signed in. Of deleted drafts the file is gone.
    /// </summary>
    public void Refresh()
    {
        foreach (var draft in _index?.Present.Where(IsThere) ?? []) _draftDict.TryAdd(draft.assetName!, draft);
    }

    /// <summary>Lets go of the drafts of a user who signs out. They stay on the disk.</summary>
    public void Close() => (_index, _draftDict) = (null, []);

    /// <returns>Whether the index is on the disk.</returns>
    public bool Save()
    {
        if (_index == null) EngineLog.Warn("The drafts cannot be saved before they are loaded.");
        Refresh();
        return _index != null && _index.Save(_draftDict);
    }

    /// <summary>Takes a bare file name or any path that ends in it.</summary>
    public bool IsDraft(string? assetName) => _draftDict.ContainsKey(Path.GetFileName(assetName ?? ""));

    /// <summary>
    /// Copies the files, given as full paths, and records the draft in place of an earlier one of the same media name.
    /// </summary>
    /// <param name="thumbinal">Empty for a photo.</param>
    public ResultWithData<string> SaveDraftData(
        string? icon, string? thumbinal, string? asset, int visible, string? content, string? stickerText,
        bool useMicrophone, string? shootType)
    {
        if (string.IsNullOrEmpty(icon) || string.IsNullOrEmpty(asset))
            return Failed(LocaleKey.DraftDataManager_SaveDraftData_resultWithData_error1);
        if (!File.Exists(icon) || !File.Exists(asset))
            return Failed(LocaleKey.DraftDataManager_SaveDraftData_resultWithData_error2);

        var draft = new DraftData
        {
            assetName = Path.GetFileName(asset),
            thumbinalName = Path.GetFileName(thumbinal ?? ""),
            iconName = Path.GetFileName(icon),
            content = content,
            visible = visible,
            stickerText = stickerText,
            useMicrophone = useMicrophone && !string.IsNullOrEmpty(thumbinal),
            shootType = shootType
        };
        if (!Attempt(() => (draft.assetSize, draft.iconSize, draft.checksum) =
            (new FileInfo(asset).Length, new FileInfo(icon).Length, DraftData.ChecksumOf(asset))))
            return Failed(LocaleKey.DraftDataManager_SaveDraftData_resultWithData_error4);
        if (!string.IsNullOrEmpty(thumbinal) && !Attempt(() => draft.thumbinalSize = new FileInfo(thumbinal).Length))
            return Failed(LocaleKey.DraftDataManager_SaveDraftData_resultWithData_error3);
        if (!IsVisibility(visible)) return Failed(LocaleKey.DraftDataManager_SaveDraftData_resultWithData_error5);

        return Store(draft, draft.IsVideo ? [asset, thumbinal!, icon] : [asset, icon])
            ? new() { success = true }
            : Failed(LocaleKey.DraftDataManager_SaveDraftData_resultWithData_error);
    }

    /// <summary>Deletes a draft with its files. Takes a bare file name or any path that ends in it.</summary>
    public ResultWithData<string> DeleteDraftPhoto(string? assetName)
    {
        if (!File.Exists(draftDataPath)) return Failed(LocaleKey.DraftDataManager_DeleteDraftPhoto_result_error);
        if (!_draftDict.Remove(Path.GetFileName(assetName ?? ""), out var draft))
        {
            UIDialogManager.Instance.ShowDialogMessageBox(
                Locale.GetText(LocaleKey.DraftDataManager_DeleteDraftPhoto_ShowDialogMessageBox),
                Locale.GetText(LocaleKey.DraftDataManager_DeleteDraftPhoto_ShowDialogMessageBox1),
                Locale.GetText(LocaleKey.DraftDataManager_DeleteDraftPhoto_ShowDialogMessageBox2), null);
            return Failed(LocaleKey.DraftDataManager_DeleteDraftPhoto_result_error1);
        }

        // The files go first: that makes room for the index on a full disk, and an entry without files is never loaded
        // again.
        foreach (var path in draft.Paths.Except(_draftDict.Values.SelectMany(other => other.Paths)))
            SafeFile.TryDelete(path);
        Save();
        return new() { success = true };
    }

    static ResultWithData<string> Failed(string key) => new() { error = Locale.GetText(key) };

    static bool IsVisibility(int visible) => visible is >= 0 and <= 2;

    // Names come from a file: one that leads out of the folders would have a deletion reach other files.
    static bool IsThere(DraftData draft) =>
        IsVisibility(draft.visible)
        && Array.TrueForAll(
            [draft.assetName, draft.thumbinalName, draft.iconName], name => name == Path.GetFileName(name))
        && File.Exists(draft.AssetPath);

    static bool IsWhole(DraftData draft) =>
        IsThere(draft) && new FileInfo(draft.AssetPath).Length == draft.assetSize && File.Exists(draft.IconPath);

    /// <summary>Makes a damaged draft one that can be shown and published.</summary>
    static void Mend(DraftData draft)
    {
        if (new FileInfo(draft.AssetPath).Length is var size && size != draft.assetSize)
            (draft.assetSize, draft.checksum) = (size, draft.checksum ?? "unknown");
        if (File.Exists(draft.IconPath) || string.IsNullOrEmpty(draft.iconName)) return;
        var cover = draft.IsVideo ? draft.ThumbnailPath : draft.AssetPath;
        if (File.Exists(cover)) SafeFile.Copy(cover, draft.IconPath);
    }

    /// <summary>All or nothing. The sources stand in the order of <see cref="DraftData.Paths"/>.</summary>
    bool Store(DraftData draft, string[] sources)
    {
        if (_index == null) return false;
        Refresh();
        var present = draft.Paths.Where(File.Exists).ToList();
        var copies =
            sources.Zip(draft.Paths, (from, to) => (From: from, To: to)).Where(copy => !File.Exists(copy.To)).ToList();
        OrderedDictionary<string, DraftData> next = new(_draftDict) { [draft.assetName!] = draft };

        // Not whole: another work already lies under this name, and the draft would vanish at the next start.
        if (Attempt(() => copies.ForEach(copy => SafeFile.Copy(copy.From, copy.To))) && IsWhole(draft)
            && Attempt(() => present.ForEach(SafeFile.Flush)) && _index.Save(next))
        {
            _draftDict[draft.assetName!] = draft;
            Stored?.Invoke();
            return true;
        }
        copies.ForEach(copy => SafeFile.TryDelete(copy.To));
        return false;
    }
}
