namespace Lumo.App.Panel;

public class SettingPanel : BasePanel
{
    public Button buttonBack;

    public override void OnLoad(object? data) => buttonBack.Clicked.Add(Back);

    public override void OnBeforeEnter()
    {
    }

    public override void OnEnter()
    {
    }

    public override void OnBeforeExit()
    {
    }

    public override void OnExit()
    {
    }

    public override void OnUnload()
    {
    }

    public void Back() => UIPanelManager.Instance.PopPanel();
}
