namespace Lumo.App.Panel;

/// <summary>One of the screens between the start screen and the home screen.</summary>
public abstract class SignInStep : BasePanel
{
    protected static UIPanelManager Panels => UIPanelManager.Instance;

    protected static UIDialogManager Dialogs => UIDialogManager.Instance;

    protected static void Say(string key, float seconds = 2) => Dialogs.Toast(Locale.GetText(key), seconds);

    /// <summary>Lets the user type without a click, once the transition, which drops the focus, has ended.</summary>
    protected async Task Focus(TextInput input)
    {
        await Wait.Until(() => !Panels.PanelChanging);
        if (Panels.GetCurrentPanel() != this || !input.Object.ActiveInScene) return;
        input.Activate();
        input.Caret = input.Text.Length;
    }
}
