/*
 * Compares each touch with col on every frame, and calls the listeners when a finger goes down and
 * lifts there.
 */
namespace Lumo;

/// <summary>Hears short taps on its area, whatever the interface above it does with them.</summary>
public class LumoClickCollider2D : Component
{
    /// <summary>Pixels that a finger may slip.</summary>
    const float Slip = 10;

    public AreaCollider col;

    /// <summary>
    /// Start positions by finger, kept only for presses that began on col. Slip is measured from
    /// start to end, so a detour in between does not count.
    /// </summary>
    readonly Dictionary<int, Vector2> _pressed = [];
    Action? _clicked;

    public void AddClickListener(Action callback) => _clicked += callback;

    /// <summary>
    /// Needs an equal delegate; a newly written lambda removes nothing.
    /// </summary>
    public void RemoveClickListener(Action callback) => _clicked -= callback;

    protected override void OnFrame()
    {
        for (var i = 0; i < Input.TouchCount; i++)
        {
            var touch = Input.GetTouch(i);
            var isHere = AreaCollider.At(touch.Position) == col;
            if (touch.Phase == TouchPhase.Began)
            {
                if (isHere) _pressed[touch.Finger] = touch.Position;
                else _pressed.Remove(touch.Finger);
            }
            else if (touch.Phase == TouchPhase.Ended && _pressed.Remove(touch.Finger, out var began)
                && isHere && Vector2.Distance(began, touch.Position) <= Slip) _clicked?.Invoke();
        }
    }
}
