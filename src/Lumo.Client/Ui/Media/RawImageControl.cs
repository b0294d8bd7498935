namespace Lumo;

/// <summary>The picture widget. A texture that comes right after a clear shows at once; a late one fades in.</summary>
public class RawImageControl : RawImage
{
    const float FadeSeconds = 0.4f;

    /// <summary>How long after a clear a texture still shows at once, in seconds.</summary>
    public float deltaTime = 0.2f;

    public float finalAlpha = 1;

    double _clearedAt;
    Tween? _tweener;
    PictureRequest? _request;
    Texture? _fallback;

    /// <summary>The picture of a <see cref="Load"/> has come.</summary>
    public event Action? Arrived;

    /// <summary>A <see cref="Load"/> without a fallback has failed.</summary>
    public event Action? Failed;

    /// <summary>Setting it ends a <see cref="Load"/>.</summary>
    public override Texture? Texture
    {
        get => base.Texture;
        set
        {
            _request?.End();
            Show(value);
        }
    }

    public Texture? texture
    {
        get => Texture;
        set => Texture = value;
    }

    public void SetFinalAlpha(float alpha) => finalAlpha = Math.Clamp(alpha, 0, 1);

    /// <summary>
    /// Shows the picture of an address in place of the present one, for an empty address the fallback. A late answer to
    /// an earlier call is never shown, and the loader gets back every texture, at the latest when the widget is
    /// destroyed.
    /// </summary>
    /// <param name="fallback">Also shown when the load fails.</param>
    public void Load(WebTextureLoader loader, string? url, Texture? fallback = null)
    {
        _request ??= new PictureRequest(Take) { Persists = true };
        _fallback = fallback;
        if (_request.Covers(url)) return;
        Texture = null;
        if (!string.IsNullOrEmpty(url)) _request.Start(loader, url);
        else if (fallback != null) Show(fallback);
    }

    protected override void OnDestroyed()
    {
        StopFade();
        _request?.End();
    }

    void Take(Texture? loaded)
    {
        // Another try has failed.
        if (loaded == null && base.Texture == _fallback) return;
        Show(loaded != null ? loaded : _fallback);
        if (loaded != null) Arrived?.Invoke();
        else if (_fallback == null) Failed?.Invoke();
    }

    void Show(Texture? shown)
    {
        StopFade();
        if (shown == null) _clearedAt = Clock.Real;
        else if (Running && Clock.Real - _clearedAt > deltaTime) FadeIn();
        else Color = Color with { A = finalAlpha };
        base.Texture = shown;
    }

    void FadeIn()
    {
        Color = Color with { A = 0 };
        _tweener = this.FadeTo(finalAlpha, FadeSeconds);
    }

    void StopFade()
    {
        _tweener?.Kill();
        _tweener = null;
    }
}
