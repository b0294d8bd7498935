/*
 * Enlarges a picture or film from its cover and shrinks it back on closing. Open lays the media
 * over the cover and moves it to full size, while Close reverses this towards the cover kept in
 * _cover. The object is switched off only when the shrinking ends, so until then IsOpen is true
 * and Open does nothing.
 */
namespace Lumo;

/// <summary>Shows a work as large as the screen. It grows out of its cover and shrinks back into it.</summary>
public class FullView : Component
{
    const float Seconds = 0.2f;

    public Button blackmask;
    public VideoView media;

    RawImage? _cover;

    public bool IsOpen => Object.Active;

    public void Open(RawImage cover, ProducePublishData work)
    {
        if (IsOpen || !cover.Texture) return;
        (_cover, media.Texture, Object.Active) = (cover, cover.Texture, true);
        // Small divides by the width of the media, so the layout must be up to date first.
        Ui.Rebuild(media.Rect);
        media.Node.LocalScale = Small(cover);
        media.Node.Position = cover.Node.Position;
        Move(Vector3.One, Node.Position, 1);
        if (work.publishType != ProducePublishType.Video) return;
        media.Player = media.Player.OrNull() ?? media.Add<VideoPlayer>();
        media.Player.Loop = true;
        media.Player.Open(work.assetPath!, play: true);
    }

    public void Close()
    {
        media.Player.OrNull()?.Close();
        if (_cover.OrNull() is not { } cover) return;
        Move(Small(cover), cover.Node.Position, 0).OnDone(() => Object.Active = false);
    }

    protected override void OnCreated() => blackmask.Clicked.Add(Close);

    Vector3 Small(RawImage cover)
    {
        // A cover 90 wide and media 360 wide give a scale of 0.25.
        var share = cover.Rect.Area.Width / media.Rect.Area.Width;
        return new(share, share, 1);
    }

    Tween Move(Vector3 scale, Vector3 place, float shade)
    {
        blackmask.Get<Graphic>().OrNull()?.FadeTo(shade, Seconds);
        media.Node.MoveWorldTo(place, Seconds);
        return media.Node.ScaleTo(scale, Seconds);
    }
}
