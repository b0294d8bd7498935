using Lumo.Character;

namespace Lumo.App.Panel;

/// <summary>Told of the part that is worn now; of none after it was taken off.</summary>
public delegate void AssetChangeCallback(CharacterAssetInfoBase? part);

/// <summary>What a cell hands to the list of parts, which writes its result back into the same record.</summary>
public class AssetChangePanelData
{
    public bool haveDisplayname;

    /// <summary>The list begins with "none".</summary>
    public bool haveNoneSelection;

    public CharacterAssetController characterAssetController;

    /// <summary>The name of the part that is worn; empty for none.</summary>
    public string currentSelection = "";

    public AssetChangeCallback? callback;

    public CharacterAssetInfoBase? assetInfo;

    /// <summary>The server's list to choose from.</summary>
    public string clothesType = "";
}
