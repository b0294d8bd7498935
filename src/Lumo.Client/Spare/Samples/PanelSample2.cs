/*
 * Has its back button pop a panel off the manager's stack.
 */
using Lumo.App.Panel;

namespace Lumo;

public class PanelSample2 : SamplePanel
{
    public Button buttonBack;

    public override void OnLoad(object? data) => buttonBack.Clicked.Add(UIPanelManager.Instance.PopPanel);
}
