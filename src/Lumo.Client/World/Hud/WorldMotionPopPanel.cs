using Lumo.App.CreatePanel;
using Lumo.App.Data;
using Lumo.App.Panel;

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

    readonly SlidingPieces _pieces = new();
    PickerSheet _picker;
    HeldStick _stick;
    bool _open;

    /// <summary>The user has closed it, or wants to.</summary>
    public event Action? Left;

    public float Height => _picker.list_Panel.Area.Height;

    /// <summary>Once, by its screen.</summary>
    public void OnLoad()
    {
        _picker = InChildren<PickerSheet>(inactive: true)!;
        _picker.Use(motion_List, CurrentCellData.motion);
        _picker.backButton.Clicked.Add(() => Left?.Invoke());
        _pieces.Add(_picker.list_Panel.Object.Get<Selectable>()!, UIObjectAnimationHelper.Bottom);
        _pieces.Add(loopIcon, UIObjectAnimationHelper.Right);
        world_event.pointShortClick_event += _ => Left?.Invoke();
        _stick = new HeldStick(world_event, JoyStick, joyStickResponse_time);
    }

    public void StartEnterAnimation()
    {
        if (_open) return;
        _open = Object.Active = true;
        ClickGetPersonData.Instance.OrNull()?.isOn = false;
        _pieces.Enter(() =>
        {
            if (_open) _picker.Open().Forget();
        });
    }

    public void StartExitAnimation()
    {
        if (!_open) return;
        _open = false;
        ClickGetPersonData.Instance.OrNull()?.isOn = true;
        _pieces.Exit(() => Object.Active = _open);
    }

    protected override void OnDisabled() => _stick?.Drop();
}
