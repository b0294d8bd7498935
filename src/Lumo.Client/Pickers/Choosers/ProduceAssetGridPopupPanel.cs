namespace Lumo.App.CreatePanel;

/// <summary>Chooses things of the kind that it is opened with.</summary>
public class ProduceAssetGridPopupPanel : ChooserPopupPanel
{
    protected override ProduceOptionType Option => KindOf(_data);
}
