namespace Lumo.Character;

public class CharacterHeadAssetInfo : CharacterAssetInfoBase;
