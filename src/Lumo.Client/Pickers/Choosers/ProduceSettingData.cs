namespace Lumo.App.CreatePanel;

/// <summary>What a cell of a chooser shows.</summary>
/// <param name="thumbnail">The name of a texture.</param>
public sealed record ProduceSettingData(string? thumbnail, ProduceAssetModel assetData, ProduceOptionType settingType);
