namespace Lumo.App;

/// <summary>On a column of buttons beside the stage. It goes while a handle of the selected sticker lies below it.</summary>
public class StickerRoom : Component
{
    /// <summary>Around the column, for half a handle and the finger on it.</summary>
    const float Margin = 48;

    const float FadeSeconds = 0.2f;

    UiGroup _group;
    bool _isGone;

    protected override void OnCreated() => _group = Get<UiGroup>().OrNull() ?? Add<UiGroup>();

    protected override void OnFrame()
    {
        var stickers = StickersControl.Instance;
        var isInWay = stickers.selectedSticker
            && (Covers(stickers.Border.closeButton) || Covers(stickers.Border.zoomButton));
        if (isInWay == _isGone) return;
        _isGone = isInWay;
        _group.BlocksPointers = _group.Interactable = !_isGone;
        _group.FadeTo(_isGone ? 0 : 1, FadeSeconds);
    }

    bool Covers(Component handle)
    {
        var area = Rect.Area;
        return Rect.ScreenToLocal(handle.Node.Position.AsVector2(), out var at)
            && at.X > area.X - Margin && at.X < area.X + area.Width + Margin
            && at.Y > area.Y - Margin && at.Y < area.Y + area.Height + Margin;
    }
}
