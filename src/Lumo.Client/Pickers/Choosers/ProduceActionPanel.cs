namespace Lumo.App.CreatePanel;

/// <summary>The page of a <see cref="ActionAssetPopupPanel"/>.</summary>
public class ProduceActionPanel : EmptyPanel
{
    public ProduceActionPanel() => popup = ScreenName.ActionAssetPopupPanel;
}
