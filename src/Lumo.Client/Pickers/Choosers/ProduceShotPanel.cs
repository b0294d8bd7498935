namespace Lumo.App.CreatePanel;

/// <summary>The page of a <see cref="ShotAssetPopupPanel"/>.</summary>
public class ProduceShotPanel : EmptyPanel
{
    public ProduceShotPanel() => popup = ScreenName.ShotAssetPopupPanel;
}
