namespace Lumo.App;

/// <summary>Lets buttons of a column grow out of nothing and shrink back, while their neighbours make room.</summary>
sealed class ButtonGrowth
{
    /// <summary>For each of the buttons that move together.</summary>
    const float Seconds = 0.2f;

    const float HideDelay = 0.1f;

    readonly Dictionary<Button, float> _heights = [];

    public void Show(float delay, Button[] buttons)
    {
        foreach (var button in buttons)
        {
            Grow(button, 1, buttons.Length).Delay(delay).With(Ease.OutCubic)
                .OnStart(() =>
                {
                    button.Object.Active = true;
                    button.Interactable = false;
                })
                .OnDone(() => button.Interactable = true);
        }
    }

    public void Hide(Button[] buttons, Action? done = null)
    {
        foreach (var button in buttons)
        {
            Grow(button, 0, buttons.Length).Delay(HideDelay).With(Ease.InCubic).RealTime()
                .OnStart(() => button.Interactable = false)
                .OnDone(() =>
                {
                    button.Object.Active = false;
                    button.Interactable = true;
                    done?.Invoke();
                });
        }
    }

    /// <summary>Takes the place of a change that still runs.</summary>
    Tween Grow(Button button, float to, int together)
    {
        var room = button.Get<LayoutItem>();
        if (room) _heights.TryAdd(button, room.Height);
        Tween.KillAll(button.Node);
        return button.Node.ScaleTo(new Vector3(to), together * Seconds).OnStep(() =>
        {
            if (room && _heights[button] >= 0) room.Height = _heights[button] * button.Node.LocalScale.Y;
        });
    }
}
