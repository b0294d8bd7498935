namespace Lumo.App.Config;

/// <summary>Says to which body types and rendering styles an asset applies; both are sets of flags.</summary>
public class BaseClassifiedAsset
{
    public int AdeptedBodyType;
    public int AdeptedRenderingStyle;
}

/// <summary>
/// An entry of a list bundle. Not the saved configuration of an avatar's part, which has the same name.
/// </summary>
public class AssetConfig : BaseClassifiedAsset
{
    public string? AssetName;
}
