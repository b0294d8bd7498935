namespace Lumo.App;

/// <summary>Lies round the selected sticker: it moves, turns, sizes and removes it.</summary>
public class StickerBorder : Component, IDragging, IEndDrag
{
    public Button closeButton;
    public ZoomButton zoomButton;
    public bool isCanDrag = true;

    /// <summary>The size that belongs to a sticker as it was made.</summary>
    public Vector2 borderSize;

    public StickerBase? stickerContent { get; private set; }

    public void Take(StickerBase sticker)
    {
        var rect = sticker.Rect;
        var (size, zoom) = (sticker.ShownSize, sticker.Zoom);
        (stickerContent, borderSize, zoomButton.Ratio) = (sticker, size / zoom, zoom);
        (Rect.AnchoredPosition, Node.LocalRotation, Rect.SizeDelta) = (rect.AnchoredPosition, rect.LocalRotation, size);
        rect.SetParent(Node, keepWorld: false);
        sticker.Fit(size, inBorder: true);
        (rect.AnchoredPosition, rect.LocalRotation) = (Vector2.Zero, Quaternion.Identity);
        rect.MoveFirst();
        Node.MoveLast();
    }

    /// <summary>Puts the sticker back where it shows.</summary>
    public void Release(Node canvas)
    {
        if (stickerContent.OrNull() is { Rect: var rect } sticker)
        {
            var size = sticker.ShownSize;
            rect.SetParent(canvas, keepWorld: false);
            sticker.Fit(size, inBorder: false);
            (rect.AnchoredPosition, rect.LocalRotation) = (Rect.AnchoredPosition, Node.LocalRotation);
        }

        stickerContent = null;
        Object.Active = false;
    }

    public void OnDrag(PointerEvent e)
    {
        if (isCanDrag) Node.Position += new Vector3(e.Delta, 0);
    }

    public void OnEndDrag(PointerEvent e) => StickersControl.Instance.RestoreLayer();

    protected override void OnCreated()
    {
        closeButton.Clicked.Add(() => StickersControl.Instance.DeleteItem());
        zoomButton.zoomCallBack = Zoom;
        zoomButton.rotationCallBack = Turn;
    }

    protected override void OnView()
    {
        // A cross that leans is a plus.
        closeButton.Node.LocalRotation = zoomButton.Node.LocalRotation = Quaternion.Inverse(Node.LocalRotation);

        // A text grows while it is written.
        if (stickerContent is TextStickerItem text && text) Rect.SizeDelta = text.ShownSize;
    }

    void Zoom(float ratio)
    {
        Rect.SizeDelta = borderSize * ratio;
        stickerContent.OrNull()?.SetScale(ratio, ratio);
    }

    /// <summary>Its lower right corner points this way.</summary>
    void Turn(Vector3 direction)
    {
        var corner = MathF.Atan2(-Rect.SizeDelta.Y, Rect.SizeDelta.X);
        Node.LocalAngles = new Vector3(0, 0, float.RadiansToDegrees(MathF.Atan2(direction.Y, direction.X) - corner));
    }
}
