namespace Lumo;

/// <summary>A claim on a remote picture: only the latest wish counts, and all it got is given back.</summary>
/// <param name="arrived">Gets the picture that was last asked for; none when that failed.</param>
sealed class PictureRequest(Action<Texture?> arrived)
{
    const float PauseSeconds = 5;

    WebTextureLoader? _loader, _lender;
    Texture? _held;
    Task<Texture?>? _loading;
    int _turn;

    public string? Url { get; private set; }

    /// <summary>While no answer comes it goes on asking, and tells of each try.</summary>
    public bool Persists { get; init; }

    public bool IsLoading => _loading != null;

    /// <summary>The picture of this address is held or on its way.</summary>
    public bool Covers(string? url) => url == Url && (IsLoading || _held != null);

    /// <summary>The picture held so far is kept until the new one arrives.</summary>
    public void Start(WebTextureLoader loader, string? url)
    {
        Abandon();
        (_loader, Url) = (loader, url);
        var loading = _loading = loader.GetTexture(url);
        if (loading.IsCompleted) Take(loading.Result);
        else Await(loader, loading, _turn).Forget();
    }

    public void End()
    {
        Abandon();
        GiveBack();
        Url = null;
    }

    void Abandon()
    {
        if (_loading != null) _loader!.Abandon(Url!, _loading);
        _loading = null;
        _turn++;
    }

    void GiveBack()
    {
        _lender?.UnrefTexture(_held);
        (_lender, _held) = (null, null);
    }

    async Task Await(WebTextureLoader loader, Task<Texture?> loading, int turn)
    {
        var texture = await loading;
        if (turn == _turn) Take(texture);
        else loader.UnrefTexture(texture);
    }

    void Take(Texture? texture)
    {
        GiveBack();
        (_lender, _held, _loading) = (_loader, texture, null);
        arrived(texture);
        if (Persists && texture == null && Url != null && _loader!.IsSilent(Url)) AskAgain(_loader, Url, _turn).Forget();
    }

    async Task AskAgain(WebTextureLoader loader, string url, int turn)
    {
        await Wait.Seconds(PauseSeconds);
        if (turn == _turn) Start(loader, url);
    }
}
