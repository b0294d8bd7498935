/*
 * Shifts movableRectTransform so that the bottom of detectRectTransform clears the on-screen
 * keyboard. A keyboard that becomes visible starts an edit in BeginEditing, which notes the
 * resting height in originalPos and sets _following. From then on OnLate moves the panel one step
 * a frame, up while the keyboard is shown and back once it is gone or the field is deselected.
 */
namespace Lumo.App.UI;

// Keeps an area above the on-screen keyboard. With a real keyboard its height is 0 and nothing is lifted.
public partial class LumoTextInputControl
{
    const float KeyboardThreshold = 100, FollowShare = 0.25f;

    public bool moveRectTransform = true;

    /// <summary>Keeps the area's bottom on the keyboard's top, instead of only lifting it when it is covered.</summary>
    public bool followKeyboard;

    /// <summary>The anchored height to which the moved panel returns.</summary>
    [NonSerialized] public float originalPos;

    [Stored] internal RectNode? detectRectTransform, movableRectTransform;
    KeyboardStatus _keyboardStatus = KeyboardStatus.Cancelled;
    bool _keyboardShowed, _following;

    float KeyboardHeight => selected && _keyboardStatus == KeyboardStatus.Visible ? SoftKeyboard.Height : 0;

    public float GetOriginalPositionY() => originalPos;

    public void SetOriginalPositionY(float originalPosY) => originalPos = originalPosY;

    protected override void OnLate()
    {
        _following &= moveRectTransform;
        if (!_following) return;

        var height = KeyboardHeight;
        var done = Move(height);
        // Only a height above 100 arms the submit, so the low heights of a keyboard still rising
        // end nothing. Once armed, a fall below 100 with the field still selected counts as
        // submitting the text.
        if (height > KeyboardThreshold) _keyboardShowed = true;
        else if (_keyboardShowed && height < KeyboardThreshold && selected) OnSubmit(inputField.Text);
        // Deselecting alone does not stop the steps: KeyboardHeight is then 0, and the panel still
        // has to travel home.
        if (done && !selected) _keyboardShowed = _following = false;
    }

    void OnTouchScreenKeyboardStatusChanged(KeyboardStatus status)
    {
        // The status stays as it was, so the panel keeps its lift while a manually ended edit is
        // without focus.
        if (status == KeyboardStatus.LostFocus && manualDeselect) return;
        _keyboardStatus = status;
        if (status == KeyboardStatus.Visible) BeginEditing();
        else if (status == KeyboardStatus.Cancelled) DeselectInputField();
    }

    void BeginEditing()
    {
        inputField.KeepKeyboard = true;
        if (manualDeselect) ShowCancelButtons();
        // A panel still lifted from the last edit goes back first; otherwise the next lines would
        // record the lifted height as its rest.
        if (_keyboardShowed && movableRectTransform != null) PlacePanel(originalPos);
        _keyboardShowed = false;
        if (detectRectTransform && movableRectTransform) originalPos = movableRectTransform.AnchoredPosition.Y;
        _following = true;
    }

    /// <summary>One step of the panel; true when it has arrived.</summary>
    bool Move(float keyboardHeight)
    {
        if (!detectRectTransform || !movableRectTransform) return true;
        var y = movableRectTransform.AnchoredPosition.Y;
        if (keyboardHeight <= KeyboardThreshold)
        {
            // Each frame covers a quarter of the way: from 100 to a rest of 0 it goes 75, then
            // 56.25. Within one unit it snaps, since quarters alone would not get there.
            y += (originalPos - y) * FollowShare;
            var near = MathF.Abs(originalPos - y) <= 1;
            PlacePanel(near ? originalPos : y);
            return near;
        }

        var lift = MathF.Round(Lift(detectRectTransform, keyboardHeight));
        var arrived = MathF.Abs(lift) <= 1;
        y = arrived ? MathF.Round(y) : y + lift * FollowShare;
        // The panel is not pushed below its rest. Reaching that bound counts as arrival too,
        // because an area that follows the keyboard might ask for more.
        PlacePanel(MathF.Max(y, originalPos));
        return arrived || y < originalPos;
    }

    float Lift(RectNode area, float keyboardHeight)
    {
        var canvas = InParents<Canvas>()!;
        var bottom = canvas.Rect.PointToLocal(area.PointToWorld(new Vector3(area.Area.X, area.Area.Y, 0))).Y;
        // The keyboard height is divided by the scale to get canvas units. With the canvas bottom
        // at -400, a height of 600, a scale of 2 and the area's bottom at -300, the lift is 200. A
        // negative lift means the area is already clear.
        var lift = canvas.Rect.Area.Y + keyboardHeight / canvas.Scale - bottom;
        return followKeyboard ? lift : MathF.Max(lift, 0);
    }

    void PlacePanel(float y) =>
        movableRectTransform!.AnchoredPosition = movableRectTransform.AnchoredPosition with { Y = y };
}
