using Lumo.App.Panel;

namespace Lumo;

/// <summary>A panel with nothing to do after loading.</summary>
public abstract class SamplePanel : BasePanel
{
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
}

public class PanelSample1 : SamplePanel
{
    public Button buttonOpenSample2, buttonOpenSample3;

    public override void OnLoad(object? data)
    {
        buttonOpenSample2.Clicked.Add(() => UIPanelManager.Instance.PushPanel(nameof(PanelSample2)));
        buttonOpenSample3.Clicked.Add(() => EngineLog.Info("什么都不做"));
    }
}

public class PanelSample2 : SamplePanel
{
    public Button buttonBack;

    public override void OnLoad(object? data) => buttonBack.Clicked.Add(UIPanelManager.Instance.PopPanel);
}
