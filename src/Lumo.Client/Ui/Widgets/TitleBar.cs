/*
 * Wires the exit button at the start: inside a BasePanel it pops through UIPanelManager, otherwise
 * inside a BasePopupPanel it pops that popup by its panelType, and with neither around it gets no
 * handler.
 */
using Lumo.App;
using Lumo.App.Panel;

namespace Lumo;

/// <summary>A title bar whose exit button closes the panel or popup around it.</summary>
public class TitleBar : Component
{
    public Button? exitButton;
    public TextGraphic? titleText;

    public void InitTitleBar(string title)
    {
        if (titleText != null) titleText.Text = title;
    }

    protected override void OnStarted()
    {
        if (exitButton == null) return;
        var popup = InParents<BasePopupPanel>();
        if (InParents<BasePanel>() != null) exitButton.Clicked.Add(UIPanelManager.Instance.PopPanel);
        else if (popup != null) exitButton.Clicked.Add(() => UIPopupPanelManager.Instance.PopPanel(popup.panelType));
    }
}
