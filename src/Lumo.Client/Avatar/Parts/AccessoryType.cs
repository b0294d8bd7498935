namespace Lumo.Character;

/// <summary>
/// An avatar wears one accessory of a type, but any number of <see cref="Unknown"/> and <see cref="Others"/>.
/// </summary>
public enum AccessoryType
{
    Unknown,
    HairAccessory,
    FaceAccessory,
    Hat,
    EarRings,
    Necklace,
    HandAccessory,
    Handhelds,
    Others,
    EarRings_Right,
    HandAccessory_Right,
    Handhelds_Right,
}
