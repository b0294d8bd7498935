namespace Lumo.Character;

/// <summary>The companion of a part in the bundles, named after it in lower case with "_data".</summary>
public class CharacterAssetData : DataAsset
{
    public string? uid;
    public string? displayName;
    public string? displayNameChinese;
}
