namespace Lumo.Character;

/// <summary>Both are none when nothing was put on.</summary>
public class ChangeOrAddAssetResult
{
    public CharacterAssetInfoBase? newAssetInfo;

    /// <summary>The parts that it removed or hid, in that order.</summary>
    public string[]? destroyedAssetsName;
}
