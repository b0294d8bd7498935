using Lumo.App.Panel;

namespace Lumo.App.Data;

/// <summary>
/// From the end of the take on a new work lies among the drafts, where a killed program or a failed upload cannot reach
/// it. There it stays until it is published, or the user drops it.
/// </summary>
public static class NewWork
{
    const string NamePrefix = "lumo-stream-";

    static ProducePublishData? _last;
    static int _takes;

    static NewWork() => Loop.OnReset(() => (_last, _takes) = (null, 0));

    /// <summary>The folder for photos of a shoot, which is emptied when the program starts.</summary>
    public const string TakesFolder = MovieWriter.FolderName;

    /// <summary>Moves the files of a finished take to the drafts. When that fails, the work is as it was.</summary>
    /// <param name="work">Gets the new paths.</param>
    public static bool Keep(ProducePublishData work)
    {
        var (take, cover) = (work.assetPath, work.thumbnails.FirstOrDefault());
        if (!File.Exists(take)) return false;
        var asset = Path.Combine(DraftDataManager.ContentFolder, NameOf(work));
        var thumbnail = cover == null ? null : Path.Combine(DraftDataManager.ContentFolder, Path.GetFileName(cover));
        if (!Move(take, asset)) return false;
        if (thumbnail != null && !Move(cover!, thumbnail))
        {
            Move(asset, take);
            return false;
        }

        (work.assetPath, work.iconPath) = (asset, thumbnail ?? asset);
        if (thumbnail != null) work.thumbnails = [thumbnail];
        _last = work;
        return Save(work, 0, work.inputContent, work.stickerText).success;
    }

    /// <summary>What a film's recorder keeps beside it, so that <see cref="Recover"/> knows whose it is.</summary>
    public static string NoteOf(ProducePublishData work) => JsonText.Write(new Note
    {
        userId = DataManager.Instance.userInfo?.id ?? 0,
        inputContent = work.inputContent,
        useMicrophone = work.useMicrophone,
        stickerText = work.stickerText,
        shootType = work.shootType
    });

    /// <summary>What the user was making when the program ended goes to the drafts.</summary>
    public static async Task Recover()
    {
        await Adopt();
        foreach (var film in MovieWriter.Lost.ToList())
        {
            var note = JsonText.Read<Note>(film.Note);
            if (note == null || note.userId != DataManager.Instance.userInfo?.id) continue;
            try
            {
                var (path, cover, seconds) = await film.Recover();
                if (note.userId != DataManager.Instance.userInfo?.id) return;
                if (!Keep(note.ToWork(path, cover, seconds))) continue;
                Want();
                Tell().Forget();
            }
            catch (IOException e)
            {
                EngineLog.Warn($"An unfinished film cannot be played. {e.Message}");

                // On a full disk there may be room at the next start.
                if (e is not MediaFailure) continue;
            }

            film.Forget();
        }
    }

    /// <summary>Writes down what the user has said about it. A draft of this work is replaced.</summary>
    public static ResultWithData<string> Save(
        ProducePublishData work, int visible, string? caption, string? stickerTexts) =>
        DraftDataManager.Instance.SaveDraftData(
            icon: work.iconPath, thumbinal: work.thumbnails.FirstOrDefault() ?? "", asset: work.assetPath, visible,
            content: caption, stickerText: stickerTexts, work.useMicrophone, work.shootType);

    /// <summary>The user wants it: it is published, or stays among the drafts.</summary>
    public static void Want() => _last = null;

    /// <summary>The same for who is called away, also for what is still being taken or written.</summary>
    public static async Task WantAll()
    {
        await Wait.Until(() => _takes == 0);
        Want();
    }

    /// <summary>From the first picture until the work is kept, or has come to nothing.</summary>
    public static async Task<T> Taking<T>(Task<T> take)
    {
        _takes++;
        try
        {
            return await take;
        }
        finally
        {
            _takes--;
        }
    }

    /// <summary>The user has gone back for another take, and does not want the last one.</summary>
    public static void DropUnwanted()
    {
        if (_last is { } work && DraftDataManager.Instance.IsDraft(work.assetPath))
            DraftDataManager.Instance.DeleteDraftPhoto(work.assetPath);
        _last = null;
    }

    /// <summary>The name under which the store will know it, so that a second upload cannot become a second work.</summary>
    static string NameOf(ProducePublishData work)
    {
        var isVideo = work.publishType == ProducePublishType.Video;
        var name = $"{NamePrefix}{(isVideo ? "video" : "photo")}-{DataManager.Instance.userInfo?.id}"
            + $"-{DateTimeOffset.UtcNow.ToUnixTimeMilliseconds()}-{Random.Shared.Next():X8}";
        return isVideo ? $"{name}-{(int)work.videoDuration}.mp4" : name + ".jpg";
    }

    /// <summary>Works whose files had been moved to the drafts, but were not yet in the list.</summary>
    static async Task Adopt()
    {
        var user = DataManager.Instance.userInfo?.id;
        string[] names = [$"{NamePrefix}photo-{user}-*.jpg", $"{NamePrefix}video-{user}-*.mp4"];
        var files = names.SelectMany(name => Directory.GetFiles(DraftDataManager.ContentFolder, name));
        foreach (var file in files.ToList().Where(file => !DraftDataManager.Instance.IsDraft(file)))
        {
            var work = new ProducePublishData { assetPath = file, iconPath = file };
            try
            {
                if (Path.GetExtension(file) == ".mp4")
                {
                    var cover = Path.ChangeExtension(file, "jpg");
                    work.iconPath = await Wait.OnWorker(() => LostFilm.TakeCover(file, cover));
                    work.thumbnails = [work.iconPath];
                }
            }
            catch (IOException e)
            {
                EngineLog.Warn($"A work without a draft cannot be read. {e.Message}");
                continue;
            }

            if (user == DataManager.Instance.userInfo?.id && Save(work, 0, null, null).success) Tell().Forget();
        }
    }

    sealed class Note
    {
        public long userId;
        public bool useMicrophone;
        public string? inputContent, stickerText, shootType;

        public ProducePublishData ToWork(string film, string cover, double seconds) => new()
        {
            publishType = ProducePublishType.Video,
            assetPath = film,
            iconPath = cover,
            thumbnails = [cover],
            videoDuration = (float)seconds,
            inputContent = inputContent,
            useMicrophone = useMicrophone,
            stickerText = stickerText,
            shootType = shootType
        };
    }

    /// <summary>Not before the user sees the first screen.</summary>
    static async Task Tell()
    {
        await Wait.Until(() => UIPanelManager.Instance.currentPanel && !UIPanelManager.Instance.PanelChanging);
        UIDialogManager.Instance.Toast(Locale.GetText("ProducingPanel/Template/interrupted"));
    }

    static bool Move(string from, string to) => DraftIndex.Attempt(() => File.Move(from, to));
}
