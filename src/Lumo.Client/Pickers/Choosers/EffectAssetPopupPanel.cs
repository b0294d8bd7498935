namespace Lumo.App.CreatePanel;

public class EffectAssetPopupPanel : ChooserPopupPanel
{
    protected override ProduceOptionType Option => ProduceOptionType.effect;
}
