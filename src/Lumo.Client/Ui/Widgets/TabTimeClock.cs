namespace Lumo;

/// <summary>Keeps a tab strip from taking input for a while after a tab was chosen.</summary>
public class TabTimeClock : Component
{
    /// <summary>Seconds that the strip stays locked.</summary>
    public float time_clock = 5;

    /// <summary>Seconds since the last choice; a tab sets it to 0.</summary>
    public float hold_time = 5;

    public UiGroup? canvasGroup;

    /// <param name="state">True makes the strip usable, despite the name.</param>
    public void SetInactive(bool state)
    {
        if (canvasGroup != null) canvasGroup.Interactable = canvasGroup.BlocksPointers = state;
    }

    protected override void OnFrame()
    {
        hold_time += Clock.Delta;
        if (hold_time != time_clock) SetInactive(hold_time > time_clock);
    }
}
