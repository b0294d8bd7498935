using Lumo.App.CreatePanel;
using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.Character;

namespace Lumo.App;

/// <summary>
/// The sheet from which the own avatar's motions are chosen in the world. It belongs to its screen. Above it the world can
/// be tapped, which closes the sheet, and a finger that rests there gets a stick.
/// </summary>
public class WorldMotionPopPanel : Component
{
    public UIScrollView motion_List;
    public UI_Event world_event;
    public UiGroup JoyStick;
    public Button loopIcon;

    /// <summary>Seconds of rest after which the stick comes.</summary>
    public float joyStickResponse_time = 0.2f;

    const float FadeSeconds = 0.2f;

    readonly SlidingPieces _pieces = new();
    PickerSheet _picker;
    PointerEvent? _finger;
    float _held;
    bool _steers, _open;

    /// <summary>The user has closed it, or wants to.</summary>
    public event Action? Left;

    public float Height => _picker.list_Panel.Area.Height;

    /// <summary>Once, by its screen.</summary>
    public void Load()
    {
        _picker = InChildren<PickerSheet>(inactive: true)!;
        _picker.Use(motion_List, CurrentCellData.motion);
        _picker.backButton.Clicked.Add(() => Left?.Invoke());
        _pieces.Add(_picker.list_Panel.Object.Get<Selectable>()!, UIObjectAnimationHelper.Bottom);
        _pieces.Add(loopIcon, UIObjectAnimationHelper.Right);
        world_event.click_event += _ => Left?.Invoke();
        world_event.pointDown_event += e => (_finger, _held) = (e, 0);
        world_event.pointUp_event += Release;
        world_event.drag_event += e =>
        {
            if (_steers) Stick.PanelOnDrag(e);
        };
        ShowStick(false, 0);
    }

    public void Open()
    {
        if (_open) return;
        _open = Object.Active = true;
        ClickGetPersonData.Instance.OrNull()?.isOn = false;
        _pieces.Enter(() =>
        {
            if (_open) _picker.Open().Forget();
        });
    }

    public void Close()
    {
        if (!_open) return;
        _open = false;
        ClickGetPersonData.Instance.OrNull()?.isOn = true;
        _pieces.Exit(() => Object.Active = _open);
    }

    protected override void OnFrame()
    {
        if (_finger == null || _steers) return;
        _held += Clock.Delta;
        if (_held < joyStickResponse_time) return;
        ShowStick(true, FadeSeconds);
        Stick.PanelOnPointerDown(_finger);
    }

    protected override void OnDisabled() => (_finger, _steers) = (null, false);

    JoyStick Stick => JoyStick.InChildren<JoyStick>(inactive: true)!;

    void Release(PointerEvent e)
    {
        if (_steers) Stick.PanelOnPointerUp(e);
        _finger = null;
        ShowStick(false, FadeSeconds);
    }

    void ShowStick(bool show, float seconds)
    {
        _steers = show;
        JoyStick.BlocksPointers = false;
        JoyStick.FadeTo(show ? 1 : 0, seconds);
    }
}
