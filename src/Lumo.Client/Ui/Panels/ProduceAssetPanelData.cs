namespace Lumo;

/// <summary>What a chooser is opened with. The opener fills what the chooser needs.</summary>
public class ProduceAssetPanelData
{
    /// <summary>The option to open on; popups take it as their own name.</summary>
    public string? currentOption;

    public bool showExitButton = true;
    public bool showEmpty;

    /// <summary>Gets the cell of a chooser that is tapped, before it is applied.</summary>
    public Action<Component>? changeCallback;

    /// <summary>Gets the cell of a motion that has been applied while the user puts motions together.</summary>
    public Action<Component>? successCallBack;

    public Action? onExitBefore;

    /// <summary>The chooser has closed by its own decision.</summary>
    public Action? onExit;

    /// <summary>In place of <see cref="onExit"/> when its opener took it down.</summary>
    public Action? onPushOther;

    public Action? onEnterBefore;
    public Action? onEnter;
}
