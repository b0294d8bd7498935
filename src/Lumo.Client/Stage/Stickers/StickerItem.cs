namespace Lumo.App;

/// <summary>A picture. A press selects it.</summary>
public class StickerItem : StickerBase, IPointerDown
{
    public override float Zoom => Rect.Area.Size.X / originalSize.X;

    public void OnPointerDown(PointerEvent e) => StickersControl.Instance.SetSelectSticker(this);

    internal override void Fit(Vector2 size, bool inBorder)
    {
        (Rect.AnchorMin, Rect.AnchorMax) = inBorder ? (Vector2.Zero, Vector2.One) : (new(0.5f), new(0.5f));
        Rect.SizeDelta = inBorder ? Vector2.Zero : size;
    }
}
