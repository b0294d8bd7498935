namespace Lumo.Character;

public class CharacterHairAssetInfo : CharacterAssetInfoBase
{
    public ClothSheet[] clothComponents = [];
}
