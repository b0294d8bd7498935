namespace Lumo.World;

/// <summary>Switches all way points at once.</summary>
public static class WPI_Manager
{
    static WPI_Manager() => Loop.OnReset(() =>
    {
        waypoint_indicators_are_visible = true;
        (onToggleVisibility, onSwitchCams) = (null, null);
    });

    internal static event Action? onToggleVisibility;

    /// <summary>With the tags of the new camera and of what distances are measured from.</summary>
    internal static event Action<string, string>? onSwitchCams;

    public static bool waypoint_indicators_are_visible { get; private set; } = true;

    /// <summary>Does nothing while there are none.</summary>
    public static void ToggleVisibility()
    {
        if (onToggleVisibility == null) return;
        waypoint_indicators_are_visible = !waypoint_indicators_are_visible;
        onToggleVisibility();
    }

    public static void SwitchCams(string newCameraTag, string newDistCalTargetTag) =>
        onSwitchCams?.Invoke(newCameraTag, newDistCalTargetTag);
}
