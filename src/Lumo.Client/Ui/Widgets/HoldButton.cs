namespace Lumo;

/// <summary>A button that can also be held: a press that lasts is no click, and one that becomes a drag is neither.</summary>
public class HoldButton : Button, IMenuOwner
{
    const double HoldSeconds = 0.3;

    /// <summary>Counts presses and releases.</summary>
    int _turn;

    bool _wasHeld;

    public UiEvent Held { get; } = new();

    public override void OnPointerDown(PointerEvent e)
    {
        base.OnPointerDown(e);
        _wasHeld = false;
        AwaitHold(e, ++_turn).Forget();
    }

    public override void OnPointerUp(PointerEvent e)
    {
        base.OnPointerUp(e);
        _turn++;
    }

    public override void OnPointerClick(PointerEvent e)
    {
        if (!_wasHeld) base.OnPointerClick(e);
    }

    public void OnMenuAsked(Vector2 at)
    {
        if (Usable) Held.Invoke();
    }

    async Task AwaitHold(PointerEvent press, int turn)
    {
        await Wait.Seconds(HoldSeconds);
        if (!this || turn != _turn || press.Dragging || !Usable) return;
        _wasHeld = true;
        Held.Invoke();
    }
}
