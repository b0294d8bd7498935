namespace Lumo.App.CreatePanel;

/// <summary>The page of a <see cref="BackgroundAssetPopupPanel"/>.</summary>
public class ProduceBackgroundPanel : EmptyPanel
{
    public ProduceBackgroundPanel() => popup = ScreenName.BackgroundAssetPopupPanel;
}
