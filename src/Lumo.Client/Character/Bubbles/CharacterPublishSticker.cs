/*
 * Hovers over the person given to CharacterPublishMark, stacked on the marks below it.
 */
namespace Lumo.Character;

/// <summary>Says that somebody is publishing.</summary>
public class CharacterPublishSticker : OverheadMark
{
    /// <summary>
    /// What is not shown counts 0: over an unlifted name alone it is 20 + 84 = 104.
    /// </summary>
    protected override int Height => Marks.GetBaseHeight(UserId) + Marks.GetArrowHeight(UserId)
        + Marks.GetNameHeight(UserId) + Marks.GetMasterHeight(UserId);

    public void CharacterPublishMark(LumoCharaCon character) => Follow(character);
}
