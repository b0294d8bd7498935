using static Lumo.Character.CharacterAssetInfoBase;

namespace Lumo.Character;

/// <summary>A ready-made look: slider values, appearance entries, and parts to take off and to put on.</summary>
public class CharacterPreset : DataAsset
{
    public string? presetName;
    public ShapeParameterPreset[]? bodyPreset;
    public AssetConfig? bodyConfig;
    public ShapeParameterPreset[]? headPreset;
    public AssetConfig? headConfig;
    public List<AssetTypeKey>? unsetSingleUseAssets;
    public List<AssetConfig>? singleUseAssets;
    public List<AssetConfig>? accessoriesAssets;
}
