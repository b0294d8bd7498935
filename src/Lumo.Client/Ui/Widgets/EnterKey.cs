namespace Lumo.App.Panel;

/// <summary>Lets the enter key press the button on this object, while nothing covers it.</summary>
public class EnterKey : Component
{
    bool Covered => UIPanelManager.Instance.PanelChanging
        || UIDialogManager.Instance.Front.OrNull() != InParents<BaseDialog>().OrNull();

    protected override void OnFrame()
    {
        if (!Input.KeyDown(Key.Enter) || Covered) return;
        if (Get<Button>().OrNull() is { Usable: true } button) button.Clicked.Invoke();
    }
}
