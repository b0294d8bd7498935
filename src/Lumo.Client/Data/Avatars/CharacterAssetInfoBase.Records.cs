using System.Text.Json.Serialization;

namespace Lumo.Character;

public partial class CharacterAssetInfoBase
{
    public enum AssetTypeKey
    {
        unknown = 0,
        body = 1,
        head = 2,
        hairFront = 3,
        hairBack = 4,
        hairSide = 5,
        hairOver = 6,
        clothesBra = 7,
        clothesShorts = 8,
        clothesTop = 9,
        clothesBottom = 10,
        clothesPantyhose = 11,
        clothesSocks = 12,
        clothesShoes = 13,
        clothesGloves = 14,
        clothesCoat = 15,
        accessories = 16,
    }

    public enum AssetGender { Neutral, Female, Male }

    public enum AssetConfigInfoMode { shader_property, component_property }

    public enum AssetConfigInfoType
    {
        type_float,
        type_integer,
        type_color,
        type_texture_name,
        type_bool,
        type_transform,
        type_vector,
        type_texture_scale_x,
        type_texture_scale_y,
        type_texture_offset_x,
        type_texture_offset_y,
    }

    /// <summary>One appearance entry. Its key is "renderer/material/property", perhaps with ":suffix".</summary>
    public class AssetConfigEntry(string? key, string? value)
    {
        public string? key = key;
        public string? value = value;
        public string? pid;

        public AssetConfigEntry() : this(null, null)
        {
        }
    }

    /// <summary>The saved configuration of one part.</summary>
    public class AssetConfig(string? assetName) : IJsonOnDeserialized
    {
        public string? assetName = assetName;
        public List<AssetConfigEntry> config = [];

        public AssetConfig() : this(null)
        {
        }

        /// <summary>With the default value of every declared property.</summary>
        public AssetConfig(string? assetName, List<AssetConfigInfoEntry>? configInfo) : this(assetName) =>
            config.AddRange(configInfo?.Select(info => new AssetConfigEntry(info.key, info.value)) ?? []);

        /// <summary>The index of the first entry with that key, or -1.</summary>
        public int GetConfigEntryByKey(string? key) => config.FindIndex(entry => entry != null && entry.key == key);

        public void ChangeConfigEntry(string? key, string? value)
        {
            if (GetConfigEntryByKey(key) is >= 0 and var index) config[index].value = value;
            else config.Add(new(key, value));
        }

        /// <summary>Without property ids and without entries that have no key.</summary>
        public AssetConfig DuplicateConfig() => new(assetName)
        {
            config =
            [
                .. from entry in config
                   where !string.IsNullOrEmpty(entry?.key)
                   select new AssetConfigEntry(entry.key, entry.value),
            ],
        };

        // Whoever names a hundred patterns for one place would have them all loaded.
        void IJsonOnDeserialized.OnDeserialized() => config = [.. (config ?? []).DistinctBy(entry => entry?.key)];
    }

    /// <summary>An appearance property that a part declares.</summary>
    public class AssetConfigInfoEntry
    {
        public AssetConfigInfoMode mode;
        public AssetConfigInfoType type;
        public string key = "";
        public string? displayName;

        /// <summary>Shared by the properties that change together.</summary>
        public string? id;

        /// <summary>The default.</summary>
        public string? value;

        public bool hideFromUser;
        public bool ranged;
        public string? rangeMin, rangeMax;

        /// <summary>The name of the list of values that an editor offers.</summary>
        public string? rangeList;

        public string? comment;
    }

    public class TransformInfo
    {
        public string key = "";
        public Node? transform;
    }

    public class SkinnedMeshInfo
    {
        public string key = "";
        public SkinRenderer? skinnedMeshRenderer;
    }
}
