namespace Lumo;

/// <summary>
/// Turns addresses into textures, counts who holds them, and gives up those that nobody has held for a moment. A screen
/// has its own and empties it when it goes; what another one holds is there at once. Widgets use it through
/// <see cref="RawImageControl.Load"/>.
/// </summary>
/// <param name="maxCacheCount">A hint: what is kept depends on references alone.</param>
public class WebTextureLoader(int maxCacheCount)
{
    /// <summary>Long enough for a cell that scrolls out and comes back.</summary>
    const double IdleSeconds = 0.6;

    static readonly Task<Texture?> NoTexture = Task.FromResult<Texture?>(null);

    readonly Dictionary<string, WebTextureItem> _byUrl = [];
    readonly Dictionary<Texture, WebTextureItem> _byTexture = [];
    readonly List<WebTextureItem> _idle = [];

    /// <summary>Addresses that have not answered when they were last asked.</summary>
    readonly HashSet<string> _silent = [];

    bool _sweeping;

    public int MaxCacheCount => maxCacheCount;

    /// <summary>Textures kept and loads under way.</summary>
    public int Count => _byUrl.Count;

    /// <summary>The name of an address's texture: its last segment, with the query before the extension.</summary>
    public static string? GetFileName(string? url)
    {
        if (string.IsNullOrEmpty(url)) return null;
        var parts = url.Split('?');
        var head = parts[0];
        if (parts.Length > 1)
        {
            head = head.Insert(Math.Max(head.Length - ".jpg".Length, 0), parts[1].Replace('/', '_').Replace(',', '_'));
        }

        return head[(head.LastIndexOf('/') + 1)..];
    }

    /// <summary>
    /// Ends at once for a texture that is kept; none when the load fails. Each texture it gives is to be given back
    /// once, with <see cref="UnrefTexture"/>.
    /// </summary>
    public Task<Texture?> GetTexture(string? url)
    {
        if (string.IsNullOrEmpty(url)) return NoTexture;
        if (!_byUrl.TryGetValue(url, out var item))
        {
            _byUrl[url] = item = new WebTextureItem(url);
            LoadTextureFromRemote(item).Forget();
        }

        if (item.References++ == 0) _idle.Remove(item);
        return item.Result.Task;
    }

    public void UnrefTexture(Texture? tex)
    {
        if (tex == null || !_byTexture.TryGetValue(tex, out var item)) return;
        if (item.References == 0 || --item.References > 0) return;
        item.IdleSince = Clock.Now;
        _idle.Add(item);
        if (!_sweeping) Sweep().Forget();
    }

    /// <summary>Aborts a download, for all who wait for it. False when there is none, or not yet.</summary>
    public bool CancelLoadTexture(string? url)
    {
        if (url == null || !_byUrl.TryGetValue(url, out var item) || !item.Picture.Abort()) return false;
        _byUrl.Remove(url);
        return true;
    }

    /// <summary>Gives up every texture that it gave; who still waits gets none. The loader stays usable.</summary>
    public void CleanCache()
    {
        foreach (var item in _byUrl.Values)
        {
            if (!item.Result.Task.IsCompleted) item.Picture.Abort();
        }

        foreach (var item in _byTexture.Values) item.Picture.GiveBack();
        _byUrl.Clear();
        _byTexture.Clear();
        _idle.Clear();
    }

    /// <summary>Its load has failed for want of an answer, so the next one may bring it.</summary>
    internal bool IsSilent(string url) => _silent.Contains(url);

    /// <summary>A caller no longer wants what it waits for: the download ends unless others want it too.</summary>
    internal void Abandon(string url, Task<Texture?> loading)
    {
        if (_byUrl.GetValueOrDefault(url) is not { References: 1 } item) return;
        if (item.Result.Task == loading) CancelLoadTexture(url);
    }

    async Task LoadTextureFromRemote(WebTextureItem item)
    {
        var texture = await item.Picture.Texture;
        var isWanted = _byUrl.GetValueOrDefault(item.Url) == item;
        if (item.Picture.GotNoAnswer) _silent.Add(item.Url);
        else _silent.Remove(item.Url);
        if (isWanted && texture != null)
        {
            _byTexture[texture] = item;
            item.Result.SetResult(texture);
            return;
        }

        if (isWanted) _byUrl.Remove(item.Url);
        item.Picture.GiveBack();
        item.Result.SetResult(null);
    }

    /// <summary>Runs only while something is idle, so that a loader needs no ending.</summary>
    async Task Sweep()
    {
        _sweeping = true;
        while (_idle.Count > 0)
        {
            await Wait.Frame();
            while (_idle is [var oldest, ..] && Clock.Now - oldest.IdleSince >= IdleSeconds)
            {
                var texture = oldest.Result.Task.Result!;
                _idle.RemoveAt(0);
                _byUrl.Remove(oldest.Url);
                _byTexture.Remove(texture);
                oldest.Picture.GiveBack();
            }
        }

        _sweeping = false;
    }

    sealed class WebTextureItem(string url)
    {
        public string Url => url;

        public SharedPicture Picture { get; } = SharedPicture.Of(url);

        public TaskCompletionSource<Texture?> Result { get; } = new();

        public int References { get; set; }

        public double IdleSince { get; set; }
    }
}
