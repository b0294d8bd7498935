namespace Lumo.App.Panel;

/// <summary>One of the screens between the start screen and the home screen.</summary>
public abstract class SignInStep : BasePanel
{
    /// <summary>The step's one field. It keeps the caret, so that the user can always type without a click.</summary>
    protected virtual TextInput? Field => null;

    bool HasTheUser => Panels.GetCurrentPanel() == this && !Panels.PanelChanging && !Dialogs.dialogPresent;

    protected override void OnStarted() => Field.OrNull()?.KeyboardChanged.Add(status =>
    {
        // The field takes the back key for itself.
        if (status == KeyboardStatus.Cancelled) Panels.OnBackKeyPressed();
    });

    protected override void OnFrame()
    {
        if (Field.OrNull() is not { Editing: false, Object.ActiveInScene: true } input) return;
        if (!HasTheUser || Input.AnyHeld) return;
        input.Activate();
        input.Caret = input.Text.Length;
    }
}
