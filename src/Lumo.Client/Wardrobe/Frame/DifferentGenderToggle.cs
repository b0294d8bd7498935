/*
 * Keeps no on/off state of its own: a tap reads the flag in PinchDataManager, and the actions
 * given to Init are what change it. Init therefore runs before every entry of the editor, to match
 * the icon to the flag.
 */
namespace Lumo.App.Panel;

/// <summary>
/// The button that also shows what is made for the other body type. It asks before, but not when it is turned off.
/// </summary>
public class DifferentGenderToggle : Component
{
    const int Show = 1;

    public Image icon;
    public Sprite onIcon, offIcon;

    Action? _onEvents, _offEvents;

    public void Init(Action? onEvents, Action? offEvents, bool status)
    {
        (_onEvents, _offEvents) = (onEvents, offEvents);
        icon.Sprite = status ? onIcon : offIcon;
    }

    protected override void OnCreated() => Get<Button>()!.Clicked.Add(Switch);

    void Switch()
    {
        if (PinchDataManager.Instance.isOpenNormalGenderToggle)
        {
            Turn(_offEvents, offIcon);
            return;
        }

        UIDialogManager.Instance.ShowDialog2Buttons(
            Locale.GetText(LocaleKey.DifferentGenderToggle_AtFirstFrame_AddListener_ShowDialog2Buttons),
            Locale.GetText(LocaleKey.DifferentGenderToggle_AtFirstFrame_AddListener_ShowDialog2Buttons1),
            Locale.GetText(LocaleKey.DifferentGenderToggle_AtFirstFrame_AddListener_ShowDialog2Buttons2),
            Locale.GetText(LocaleKey.DifferentGenderToggle_AtFirstFrame_AddListener_ShowDialog2Buttons3),
            answer =>
            {
                // The button may be gone by the time the answer arrives. Any answer but Show
                // leaves flag and icon alone.
                if (answer == Show && this) Turn(_onEvents, onIcon);
            }, Show);
    }

    void Turn(Action? events, Sprite shown)
    {
        // With no action the flag stays, so only the icon would change and the next tap would take
        // the same branch again.
        events?.Invoke();
        icon.Sprite = shown;
    }
}
