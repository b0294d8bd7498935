namespace Lumo;

/// <summary>
/// Gets one picture: from its copy on disk when the host confirms the length, else from the host. Files are read,
/// decoded and written on workers.
/// </summary>
sealed class PictureFetch(string url)
{
    const string CacheFolder = "webTextures";
    const int ProbeSeconds = 10, DownloadSeconds = 30;

    /// <summary>More than a screen shows of it. Whoever made the picture may have wanted to fill the memory.</summary>
    const int LongestSide = 2048;

    readonly string _name = WebTextureLoader.GetFileName(url)!;
    WebCall? _download;

    /// <summary>No answer has come, so the picture may be there all the same.</summary>
    public bool GotNoAnswer { get; private set; }

    string CachePath { get; } = PathOf(WebTextureLoader.GetFileName(url)!);

    /// <summary>None when it fails; never throws.</summary>
    public async Task<Texture?> Run()
    {
        try
        {
            var texture = File.Exists(CachePath) ? await LoadCopy() : null;
            if (texture == null) texture = await Download();
            if (!texture) return null;
            texture.Name = _name;
            await texture.Send();
            return texture;
        }
        catch (Exception e)
        {
            EngineLog.Warn($"The picture {_name} cannot be loaded: {e.Message}");
            return null;
        }
    }

    /// <summary>False when no download runs.</summary>
    public bool Abort()
    {
        _download?.Abort();
        return _download != null;
    }

    static string PathOf(string name) => Path.Combine(Folders.Data, CacheFolder,
        MD5Checker.CalcMD5(Path.GetFileNameWithoutExtension(name)) + Path.GetExtension(name));

    static async Task<Texture?> Decode(byte[] file, bool isPicture) =>
        isPicture ? await Texture.DecodeInTurn(file, LongestSide) : AstcFile.Decode(file);

    async Task<Texture?> LoadCopy()
    {
        using var head = new WebCall("HEAD", url).Limit(ProbeSeconds);
        await head.Send();
        if (head.End != WebEnd.Ok || !int.TryParse(head.Reply("content-length"), out var size)) return null;
        return await Task.Run(() => ReadCopy(size, IsPicture(head)));
    }

    /// <summary>By its name, or by what the host says of it.</summary>
    bool IsPicture(WebCall reply)
    {
        if (Path.GetExtension(_name).Trim().ToLowerInvariant() is ".jpg" or ".png") return true;
        var type = reply.Reply("content-type")?.ToLowerInvariant() ?? "";
        return type.Contains("jpeg") || type.Contains("png") || type.Contains("jpg");
    }

    /// <summary>None also for a damaged copy, which the download then replaces.</summary>
    async Task<Texture?> ReadCopy(int size, bool isPicture)
    {
        try
        {
            if (size < 1 || CacheFile.Read(CachePath) is not { } file || file.Length != size) return null;
            return await Decode(file, isPicture || file is [0x89, 0x50, 0x4E, 0x47, ..] or [0xFF, 0xD8, 0xFF, ..]);
        }
        catch (Exception e) when (SafeFile.IsFileError(e))
        {
            EngineLog.Warn($"The copy of {_name} cannot be read: {e.Message}");
            return null;
        }
    }

    async Task<Texture?> Download()
    {
        using var call = _download = new WebCall("GET", url).Limit(DownloadSeconds);
        await call.Send();
        _download = null;
        if (call.End == WebEnd.Ok) return await Task.Run(() => Keep(call.Bytes, IsPicture(call)));
        GotNoAnswer = call.End == WebEnd.NoReply;
        if (call.End != WebEnd.Aborted) EngineLog.Warn($"The picture {_name} cannot be loaded: {call.Error}");
        return null;
    }

    async Task<Texture?> Keep(byte[] file, bool isPicture)
    {
        var texture = await Decode(file, isPicture);
        try
        {
            if (texture) CacheFile.Write(CachePath, file);
            else if (isPicture) EngineLog.Warn("图片为空");
        }
        catch (Exception e) when (SafeFile.IsFileError(e))
        {
            EngineLog.Warn($"No copy of {_name} can be kept: {e.Message}");
        }

        return texture;
    }
}
