/*
 * Stays invisible until MasterClientMark gives it an avatar, which the base class then follows.
 */
namespace Lumo.Character;

/// <summary>Marks the host of a room.</summary>
public class MasterClientSticker : OverheadMark
{
    /// <summary>
    /// Speech bubbles add GetMasterHeight to this same sum, so they stack above it.
    /// </summary>
    protected override int Height =>
        Marks.GetBaseHeight(UserId) + Marks.GetArrowHeight(UserId) + Marks.GetNameHeight(UserId);

    public void MasterClientMark(LumoCharaCon character) => Follow(character);
}
