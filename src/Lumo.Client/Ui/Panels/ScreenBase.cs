namespace Lumo.App.Panel;

/// <summary>What full screens, popups and tabs say in one word.</summary>
public abstract class ScreenBase : Component
{
    protected static UIPanelManager Panels => UIPanelManager.Instance;

    protected static UIPopupPanelManager Popups => UIPopupPanelManager.Instance;

    protected static UIDialogManager Dialogs => UIDialogManager.Instance;

    /// <summary>
    /// The user is called away, or closes the window. Asks about work that would be lost; false keeps the user here.
    /// </summary>
    public virtual Task<bool> MayLeave() => Task.FromResult(true);

    /// <summary>A toast with the text of that key.</summary>
    protected static void Say(string key, float seconds = 2) => Dialogs.Toast(Locale.GetText(key), seconds);

    /// <param name="data">Asked for at the click; none opens the panel without data.</param>
    protected static void Opens(Button button, string panel, Func<object?>? data = null) =>
        button.Clicked.Add(() => Panels.PushPanel(panel, data?.Invoke()));
}
