using Lumo.Character;

namespace Lumo.App.Panel;

public delegate void ColorChangeCallback(Color color);

// What a colour cell hands to the list of colours.
public partial class ColorChangePanel
{
    public delegate Color ColorModifier(Color color);

    public class ColorChangePanelData
    {
        /// <summary>Without it every colour is opaque.</summary>
        public bool showAlpha;

        public CharacterAssetController characterAssetController;

        /// <summary>All that a chosen colour is written to.</summary>
        public AssetColorPropertyEntry[] entries = [];

        /// <summary>The colour when the cell was bound.</summary>
        public string value = "";

        public string colorListName = "";
        public string specularColorListName = "";

        /// <summary>The colour of the shine when the cell was bound; empty without one.</summary>
        public string specularValue = "";

        public List<string>? presetColorList;
        public ColorChangeCallback? callback;
    }

    public class AssetColorPropertyEntry
    {
        public CharacterAssetInfoBase assetInfo;
        public string key = "";

        /// <summary>Empty without a shine.</summary>
        public string specularKey = "";

        public ColorModifier? modifier;
    }
}
