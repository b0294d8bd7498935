namespace Lumo.App.Panel;

/// <summary>What a cell hands to <see cref="TwoSideAssetChangePanel"/>: a choice for each side, the left one first.</summary>
public record TwoSideAssetChangePanelData(params AssetChangePanelData[] Sides);
