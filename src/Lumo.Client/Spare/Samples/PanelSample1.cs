/*
 * Wires two buttons on loading: one pushes PanelSample2 by its class name, the other only writes
 * to the log.
 */
using Lumo.App.Panel;

namespace Lumo;

public class PanelSample1 : SamplePanel
{
    public Button buttonOpenSample2, buttonOpenSample3;

    public override void OnLoad(object? data)
    {
        buttonOpenSample2.Clicked.Add(() => UIPanelManager.Instance.PushPanel(nameof(PanelSample2)));
        buttonOpenSample3.Clicked.Add(() => EngineLog.Info("什么都不做"));
    }
}
