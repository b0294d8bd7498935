namespace Lumo.App;

/// <summary>
/// On a column of buttons beside the stage. It goes while a sticker is selected, whose handles may lie below it.
/// </summary>
public class StickerRoom : Component
{
    const float FadeSeconds = 0.2f;

    UiGroup _group;
    bool _isGone;

    protected override void OnCreated() => _group = Get<UiGroup>().OrNull() ?? Add<UiGroup>();

    protected override void OnFrame()
    {
        bool isInWay = StickersControl.Instance.selectedSticker;
        if (isInWay == _isGone) return;
        _isGone = isInWay;
        _group.BlocksPointers = _group.Interactable = !_isGone;
        _group.FadeTo(_isGone ? 0 : 1, FadeSeconds);
    }
}
