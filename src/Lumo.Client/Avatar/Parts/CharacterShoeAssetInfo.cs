namespace Lumo.Character;

public class CharacterShoeAssetInfo : CharacterClothesAssetInfo
{
    /// <summary>Degrees.</summary>
    public float footBoneAngle, toeBoneAngle;

    /// <summary>How far the heel lifts the avatar.</summary>
    public float heightChange;
}
