using Lumo.App.Panel;

namespace Lumo.App.CreatePanel;

/// <summary>A page that shows only the stage and a popup, and closes with that.</summary>
public class EmptyPanel : BasePanel
{
    /// <summary>Of a template that is for one popup only; else it is opened with the popup's name.</summary>
    public string popup = "";

    public override void OnLoad(object? data)
    {
        if (data is ProduceAssetPanelData given) _data = given;
        if (popup == "") popup = _data.currentOption ?? "";
    }

    public override void OnBeforeEnter() => _data.onEnterBefore?.Invoke();

    /// <summary>Also when it comes back: a page above has taken the popup down.</summary>
    public override void OnEnter()
    {
        if (popup == "" || Popups.FindPanelWithPanelType(popup)) return;
        Popups.PushPanel(popup, new ProduceAssetPanelData
        {
            currentOption = _data.currentOption, onExit = Leave,
            changeCallback = _data.changeCallback, successCallBack = _data.successCallBack
        });
    }

    public override void OnExit() => _data.onExit?.Invoke();

    public override void StartEnterAnimation()
    {
        Node.LocalPosition = Vector3.Zero;
        Panels.PanelFinishedAnimation(this);
    }

    public override void StartExitAnimation() => Panels.PanelFinishedAnimation(this);

    void Leave()
    {
        if (Panels.GetCurrentPanel() == this && !Panels.PanelChanging) Close();
    }
}
