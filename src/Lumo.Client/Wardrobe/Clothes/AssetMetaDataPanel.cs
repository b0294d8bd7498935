namespace Lumo.App.Panel;

/// <summary>
/// The avatar alone, and the way back. No screen leads here: parts are chosen in <see cref="AssetChangePanel"/>.
/// </summary>
public class AssetMetaDataPanel : BasePanel
{
    public Button exitButton;

    public override void OnLoad(object? data) => exitButton.Clicked.Add(Close);

    public override void StartEnterAnimation()
    {
        Node.LocalPosition = Vector3.Zero;
        Panels.PanelFinishedAnimation(this);
    }

    public override void StartExitAnimation() => Panels.PanelFinishedAnimation(this);
}
