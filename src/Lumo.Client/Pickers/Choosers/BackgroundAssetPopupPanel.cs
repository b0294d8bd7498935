namespace Lumo.App.CreatePanel;

public class BackgroundAssetPopupPanel : ChooserPopupPanel
{
    protected override ProduceOptionType Option => ProduceOptionType.background;
}
