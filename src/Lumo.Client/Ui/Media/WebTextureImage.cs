namespace Lumo;

/// <summary>Binds the picture on its object to an address. The old picture stays until the new one is there.</summary>
public class WebTextureImage : Component
{
    const int UsualCount = 16;

    static WebTextureImage() => Loop.OnReset(() => SharedImageTextureLoader = new WebTextureLoader(UsualCount));

    public event Action<WebTextureImage>? OnCleanTextureEvent;

    /// <summary>Also raised when the load has failed: the picture is then empty.</summary>
    public event Action<WebTextureImage>? OnSetTextureEvent;

    public static WebTextureLoader SharedImageTextureLoader { get; private set; } = new(UsualCount);

    public string? TextureUrl => Request.Url;

    public bool IsLoading => Request.IsLoading;

    public RawImageControl RawImage => field != null ? field : field = Get<RawImageControl>()!;

    PictureRequest Request => field ??= new PictureRequest(Show) { Persists = true };

    public void SetTexture(string? url)
    {
        if (url != TextureUrl) Request.Start(SharedImageTextureLoader, url);
    }

    public void CleanTexture()
    {
        if (TextureUrl == null) return;
        Request.End();
        if (RawImage) RawImage.texture = null;
        OnCleanTextureEvent?.Invoke(this);
    }

    protected override void OnDestroyed() => CleanTexture();

    void Show(Texture? texture)
    {
        // One that was never active is destroyed without notice.
        if (!Alive)
        {
            Request.End();
            return;
        }

        // A swap does not fade; the first picture does when it is late.
        if (RawImage.texture != null) RawImage.texture = null;
        if (texture != null) RawImage.texture = texture;
        OnSetTextureEvent?.Invoke(this);
    }
}
