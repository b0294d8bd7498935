namespace Lumo.App.Panel;

/// <summary>Lets the enter key press the button on this object.</summary>
public class EnterKey : Component
{
    bool Covered => UIPanelManager.Instance.PanelChanging
        || (UIDialogManager.Instance.dialogPresent && !InParents<BaseDialog>());

    protected override void OnFrame()
    {
        if (!Input.KeyDown(Key.Enter) || Covered) return;
        if (Get<Button>().OrNull() is { Usable: true } button) button.Clicked.Invoke();
    }
}
