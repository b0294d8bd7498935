namespace Lumo;

/// <summary>A remote picture that several loaders may hold. It is fetched once and in memory once.</summary>
sealed class SharedPicture
{
    static readonly Dictionary<string, SharedPicture> Held = [];

    readonly string _url;
    readonly PictureFetch _fetch;
    int _holders;

    static SharedPicture() => Loop.OnReset(Held.Clear);

    SharedPicture(string url)
    {
        (_url, _fetch) = (url, new PictureFetch(url));
        Texture = _fetch.Run();
    }

    /// <summary>None when it cannot be had.</summary>
    public Task<Texture?> Texture { get; }

    public bool GotNoAnswer => _fetch.GotNoAnswer;

    /// <summary>To be given back once.</summary>
    public static SharedPicture Of(string url)
    {
        if (!Held.TryGetValue(url, out var picture)) Held[url] = picture = new SharedPicture(url);
        picture._holders++;
        return picture;
    }

    /// <summary>Ends the download unless others want it too. False when there is none, or not yet.</summary>
    public bool Abort()
    {
        if (_holders > 1) return !Texture.IsCompleted;
        if (!_fetch.Abort()) return false;
        Forget();
        return true;
    }

    /// <summary>The last one destroys the texture.</summary>
    public void GiveBack()
    {
        if (--_holders > 0) return;
        Forget();
        _fetch.Abort();
        Destroy().Forget();
    }

    void Forget()
    {
        if (Held.GetValueOrDefault(_url) == this) Held.Remove(_url);
    }

    async Task Destroy() => EngineObject.DestroyNow(await Texture);
}
