namespace Lumo.App.Panel;

/// <summary>Lets the enter key press the button on this object, or write in its field, while nothing covers it.</summary>
public class EnterKey : Component
{
    bool Covered => UIPanelManager.Instance.PanelChanging
        || UIDialogManager.Instance.Front.OrNull() != InParents<BaseDialog>().OrNull()
        || UIPopupPanelManager.Instance.Top.OrNull() is { } popup && !Node.IsWithin(popup.Node)
            && InParents<BaseDialog>() == null;

    protected override void OnFrame()
    {
        if (!Input.KeyDown(Key.Enter) || Covered) return;
        if (Get<Button>().OrNull() is { Usable: true } button) button.Clicked.Invoke();
        else Get<TextInput>().OrNull()?.Activate();
    }
}
