namespace Lumo.App.Data;

// Profile pictures, and the cached media on disk.
public partial class DataManager
{
    const int LongestCacheName = 200;

    /// <summary>The own pictures. Their giver may have released them since, so test them as engine objects.</summary>
    public Texture? profileHead, profileHalf;

    /// <summary>The former picture is not released.</summary>
    public void SetProfileHead(Texture? picture) => profileHead = picture;

    /// <inheritdoc cref="SetProfileHead"/>
    public void SetProfileHalf(Texture? picture) => profileHalf = picture;

    /// <summary>
    /// From memory (own pictures only), the disk or the network; none on failure. An own picture stays held here.
    /// </summary>
    public async Task<Texture?> DownloadProfilePicture(string? path, PhotoType type, bool isSelf)
    {
        if (string.IsNullOrEmpty(path)) return null;
        if (isSelf && Held(type)) return Held(type);

        var generation = _generation;
        var picture = await FetchPicture(path, PlaceOf(path, type));
        if (!isSelf || generation != _generation) return picture;

        // Another call or a save may have been quicker.
        if (Held(type))
        {
            EngineObject.Destroy(picture);
            return Held(type);
        }

        if (type == PhotoType.Head) profileHead = picture;
        if (type == PhotoType.Half) profileHalf = picture;
        return picture;
    }

    /// <summary>
    /// Deletes loose pictures and videos and the cache of remote pictures. The data is the number of bytes freed.
    /// </summary>
    public Task<ResultWithData<long>> CleanLocalData()
    {
        var folder = Folders.Data;
        return Wait.OnWorker(() => DeleteCachedMedia(folder));
    }

    Texture? Held(PhotoType type) => type switch
    {
        PhotoType.Head => profileHead,
        PhotoType.Half => profileHalf,
        _ => null,
    };

    static void Replace(ref Texture? held, Texture? picture)
    {
        if (held != picture) EngineObject.Destroy(held);
        held = picture;
    }

    static async Task<Texture?> FetchPicture(string address, string? file)
    {
        var kept = file == null ? null : await Wait.OnWorker(() => ReadCopy(file));
        return kept ? kept : await Http.DownloadTexture(address, file);
    }

    static Texture? ReadCopy(string file)
    {
        try
        {
            return CacheFile.Read(file) is { } picture ? Texture.Decode(picture) : null;
        }
        catch (Exception e) when (SafeFile.IsFileError(e))
        {
            HttpManager.LogUnreadable(e);
            return null;
        }
    }

    /// <summary>
    /// None when the address, which comes from outside, does not end in a name that is safe to write to.
    /// </summary>
    static string? PlaceOf(string address, PhotoType type)
    {
        var name = address[(address.LastIndexOf('/') + 1)..];
        if (name is "" or "." or ".." || name.Length > LongestCacheName) return null;
        if (name.AsSpan().ContainsAny(Path.GetInvalidFileNameChars())) return null;
        return type switch
        {
            PhotoType.Head => Path.Combine(Folders.Data, "ProfileHead", name),
            PhotoType.Half => Path.Combine(Folders.Data, "ProfileHalf", name),

            // These lie beside the preferences, which no address may replace.
            _ => Path.GetExtension(name) is ".jpg" or ".png" ? Path.Combine(Folders.Data, name) : null,
        };
    }

    static ResultWithData<long> DeleteCachedMedia(string folder)
    {
        var result = new ResultWithData<long>();
        try
        {
            Delete(folder, "*.jpg");
            Delete(folder, "*.mp4");
            Delete(Path.Combine(folder, "webTextures"), "*.jpg");
            result.success = true;
        }
        catch (Exception e) when (SafeFile.IsFileError(e))
        {
            HttpManager.LogUnreadable(e);
        }

        return result;

        void Delete(string from, string pattern)
        {
            if (!Directory.Exists(from)) return;
            foreach (var file in new DirectoryInfo(from).GetFiles(pattern))
            {
                var length = file.Length;
                file.Delete();
                result.data += length;
            }
        }
    }
}
