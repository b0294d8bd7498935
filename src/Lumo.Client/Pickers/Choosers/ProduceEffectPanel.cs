namespace Lumo.App.CreatePanel;

/// <summary>The page of a <see cref="EffectAssetPopupPanel"/>.</summary>
public class ProduceEffectPanel : EmptyPanel
{
    public ProduceEffectPanel() => popup = ScreenName.EffectAssetPopupPanel;
}
