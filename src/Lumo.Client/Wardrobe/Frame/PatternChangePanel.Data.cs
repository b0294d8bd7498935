using Lumo.Character;

namespace Lumo.App.Panel;

public delegate void PatternChangeCallback(string patternName);

// What a pattern cell hands to the list of patterns.
public partial class PatternChangePanel
{
    public class PatternChangePanelData
    {
        /// <summary>The list begins with "none".</summary>
        public bool haveNoneSelection;

        public CharacterAssetController characterAssetController;

        /// <summary>All that a chosen pattern is written to.</summary>
        public AssetTexturePropertyEntry[] entries = [];

        /// <summary>The pattern when the cell was bound: empty for none, "-1" when no part has the property.</summary>
        public string value = "";

        public string presetPatternList = "";
        public PatternChangeCallback? callback;
    }

    public class AssetTexturePropertyEntry
    {
        public CharacterAssetInfoBase assetInfo;
        public string key = "";
    }
}
