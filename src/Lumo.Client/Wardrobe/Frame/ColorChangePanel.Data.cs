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

        public ColorChangeCallback? callback;

        IEnumerable<AssetColorPropertyEntry> Worn => entries.Where(entry => entry.assetInfo);

        /// <summary>What the avatar shows now; none when no part has the colour.</summary>
        public Color? GetAssetColor(bool isSpecular = false)
        {
            foreach (var entry in Worn)
            {
                var text = characterAssetController.GetAssetProperty(entry.assetInfo, entry.KeyOf(isSpecular));
                if (!string.IsNullOrEmpty(text) && Character.ColorUtility.GetColorFromValue(text, out var color))
                    return color;
            }

            return null;
        }

        /// <summary>Colours every entry. A transparency that cannot be chosen stays as it is.</summary>
        /// <param name="color">The new colour.</param>
        /// <param name="isSpecular">It is the shine's.</param>
        /// <param name="exact">Stores fractions of a step too.</param>
        public async Task DoChangeColorProperty(Color color, bool isSpecular = false, bool exact = false)
        {
            if (!showAlpha) color.A = GetAssetColor(isSpecular)?.A ?? 1;
            foreach (var entry in Worn)
            {
                var own = entry.modifier?.Invoke(color) ?? color;
                var text = exact
                    ? new LumoColor(own.R, own.G, own.B, own.A).ToJsonString()
                    : Character.ColorUtility.GetColorValue(own);
                await characterAssetController.ChangeAssetProperty(entry.assetInfo, entry.KeyOf(isSpecular), text);
            }

            characterAssetController.configChanged = true;
            callback?.Invoke(color);
        }

        /// <summary>Answers the way back to all colours as they are now.</summary>
        public Action Remember()
        {
            var avatar = characterAssetController;
            var wasChanged = avatar.configChanged;
            var before =
                (from entry in Worn
                 from key in new[] { entry.key, entry.specularKey }
                 where key != ""
                 select (Part: entry.assetInfo, Key: key, Value: avatar.GetAssetProperty(entry.assetInfo, key)))
                .ToArray();
            return () =>
            {
                foreach (var (part, key, value) in before) avatar.ChangeAssetProperty(part, key, value).Forget();
                avatar.configChanged = wasChanged;
                if (GetAssetColor() is { } color) callback?.Invoke(color);
            };
        }
    }

    public class AssetColorPropertyEntry
    {
        public CharacterAssetInfoBase assetInfo;
        public string key = "";

        /// <summary>Empty without a shine.</summary>
        public string specularKey = "";

        public ColorModifier? modifier;

        internal string KeyOf(bool isSpecular) => isSpecular ? specularKey : key;
    }
}
