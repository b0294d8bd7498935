namespace Lumo.App.Config;

public enum RenderingStyle { Cartoon2D = 1, CartoonPBR = 2, Realistic = 4 }

/// <summary>Says to which body types and rendering styles an asset applies; both are sets of flags.</summary>
public class BaseClassifiedAsset
{
    public int AdeptedBodyType;
    public int AdeptedRenderingStyle;

    /// <summary>Made for both body types.</summary>
    public bool IsHumanNeutral => CanAdept((int)BodyType.HumanFemale) && CanAdept((int)BodyType.HumanMale);

    /// <param name="bodyType">One or several; one that fits is enough.</param>
    public bool CanAdept(int bodyType) => (bodyType & AdeptedBodyType) != 0;

    public void SetAdeptedBodyType(params IEnumerable<BodyType> bodyTypes) =>
        AdeptedBodyType = bodyTypes.Aggregate(0, (set, type) => set | (int)type);

    public void SetAdeptedRenderingStyle(params IEnumerable<RenderingStyle> renderingStyles) =>
        AdeptedRenderingStyle = renderingStyles.Aggregate(0, (set, style) => set | (int)style);
}

/// <summary>
/// An entry of a list bundle. Not the saved configuration of an avatar's part, which has the same name.
/// </summary>
public class AssetConfig : BaseClassifiedAsset
{
    public string? AssetName;
}
