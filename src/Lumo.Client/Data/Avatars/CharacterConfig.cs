using System.Text.Json.Serialization;
using static Lumo.Character.CharacterAssetInfoBase;

namespace Lumo.Character;

/// <summary>
/// The saved description of one avatar. The order of the fields is that of its JSON form. A record that is handed to
/// a load becomes that avatar's live one and is edited in place.
/// </summary>
public class CharacterConfig : IJsonOnDeserialized
{
    public const int BodyValues = 56, HeadValues = 52;

    /// <summary>A loaded avatar also records the sizes of upper arms, hands and feet.</summary>
    public const int AllBodyValues = 59;

    /// <summary>More than there are places for.</summary>
    const int MostAccessories = 32;

    const float Middle = 0.6f;

    public string? referenceId;
    public AssetConfig? bodyAsset;
    public AssetConfig? headAsset;
    public float[] bodyParameters = DefaultBody(BodyValues);
    public float[] headParameters = DefaultHead();
    public Dictionary<AssetTypeKey, AssetConfig> singleUseAssets = [];
    public List<AssetConfig> accessoriesAssets = [];
    public string? characterName;
    public bool isDisableHairBack;

    public AssetConfig? FindAccessoryAssetConfigByName(string? assetName) =>
        accessoriesAssets.Find(
            entry => entry?.assetName?.Equals(assetName, StringComparison.OrdinalIgnoreCase) == true);

    /// <summary>A deep copy, whose missing slider values are the defaults.</summary>
    public CharacterConfig DuplicateConfig() => new()
    {
        referenceId = referenceId,
        characterName = characterName,
        bodyAsset = bodyAsset?.DuplicateConfig(),
        headAsset = headAsset?.DuplicateConfig(),
        bodyParameters =
            Over(DefaultBody(Math.Clamp(bodyParameters.Length, BodyValues, AllBodyValues)), bodyParameters),
        headParameters = Over(DefaultHead(), headParameters),
        singleUseAssets = singleUseAssets.ToDictionary(slot => slot.Key, slot => slot.Value?.DuplicateConfig()!),
        accessoriesAssets = accessoriesAssets.ConvertAll(entry => entry?.DuplicateConfig()!),
        isDisableHairBack = isDisableHairBack,
    };

    /// <summary>Makes room for every slider, so that each is saved and each has a value to return to.</summary>
    internal void CompleteSliders()
    {
        if (bodyParameters.Length < AllBodyValues) bodyParameters = Over(DefaultBody(AllBodyValues), bodyParameters);
        if (headParameters.Length < HeadValues) headParameters = Over(DefaultHead(), headParameters);
    }

    // Texts come from other people too: a null for a collection counts as an absent member, and each accessory is a download.
    void IJsonOnDeserialized.OnDeserialized()
    {
        bodyParameters ??= DefaultBody(BodyValues);
        headParameters ??= DefaultHead();
        singleUseAssets ??= [];
        accessoriesAssets ??= [];
        if (accessoriesAssets.Count > MostAccessories) accessoriesAssets = accessoriesAssets[..MostAccessories];
    }

    internal static float[] DefaultHead() => [.. Enumerable.Repeat(Middle, HeadValues)];

    internal static float[] DefaultBody(int count) => [.. Enumerable.Range(0, count).Select(DefaultBodyValue)];

    static float DefaultBodyValue(int index) => index switch
    {
        11 or 12 or 13 or 45 or 46 or 47 or 51 => 0,
        44 or 48 or 49 => 1,
        52 or >= BodyValues => 0.5f,
        53 or 54 => 0.33f,
        55 => 0.83f,
        _ => Middle,
    };

    static float[] Over(float[] defaults, float[] values)
    {
        Array.Copy(values, defaults, Math.Min(values.Length, defaults.Length));
        return defaults;
    }
}
