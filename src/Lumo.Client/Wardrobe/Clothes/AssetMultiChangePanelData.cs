using Lumo.Character;

namespace Lumo.App.Panel;

/// <summary>Told of the part that was put on, and of the names of those that it displaced.</summary>
public delegate void AssetMultiChangeCallback(CharacterAssetInfoBase part, string[] displaced);

/// <summary>What a cell hands to <see cref="AssetMultiChangePanel"/>.</summary>
public class AssetMultiChangePanelData
{
    public CharacterAssetController characterAssetController;

    /// <summary>The names of what is worn of this list; the panel keeps it up to date.</summary>
    public List<string> currentSelection = [];

    /// <summary>The server's list to choose from.</summary>
    public string assetList = "";

    public AssetMultiChangeCallback? callback;
}
