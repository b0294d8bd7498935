using Lumo.App.Panel;

namespace Lumo.App.CreatePanel;

/// <summary>Chooses things of the kind that it is opened with, which is a background unless told.</summary>
public class ProduceAssetGridPanel : BasePanel
{
    readonly SlidingPieces _pieces = new();

    ProduceChooser Chooser => field ? field : field = InChildren<ProduceChooser>(inactive: true)!;

    public override void OnLoad(object? data)
    {
        if (data is ProduceAssetPanelData given) _data = given;
        Chooser.exitButton.Clicked.Add(Close);
        _pieces.Add(Chooser.bottomPanel, UIObjectAnimationHelper.Bottom);
    }

    public override void OnEnter() => Chooser.Open(ChooserPopupPanel.KindOf(_data)).Forget();

    public override bool CanPopPanel() => Chooser.FinishChange;

    public override void StartEnterAnimation()
    {
        Node.LocalPosition = Vector3.Zero;
        _pieces.Enter(() => Panels.PanelFinishedAnimation(this));
    }

    public override void StartExitAnimation() => _pieces.Exit(() => Panels.PanelFinishedAnimation(this));
}
