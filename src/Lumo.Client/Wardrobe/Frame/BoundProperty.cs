using Lumo.Character;
using static Lumo.Character.CharacterAssetInfoBase;

namespace Lumo.App.Panel;

/// <summary>A property of a worn part that a cell shows and changes.</summary>
/// <param name="Part">Wears it.</param>
/// <param name="Info">What the part declares.</param>
/// <param name="Position">Of the property id that led to it, among those that the cell was given.</param>
/// <param name="Rank">Among the part's properties with that id.</param>
readonly record struct BoundProperty(CharacterAssetInfoBase Part, AssetConfigInfoEntry Info, int Position, int Rank)
{
    /// <summary>
    /// Adds every property with these ids, the i-th on the i-th part. Parts that are missing are left out.
    /// </summary>
    /// <returns>False, with a warning, at the first one of another type.</returns>
    public static bool Find(
        CharacterAssetInfoBase?[] parts, string[] ids, AssetConfigInfoType type, List<BoundProperty> into)
    {
        for (var i = 0; i < ids.Length; i++)
        {
            var properties = parts[i].OrNull()?.FindConfigInfoEntriesById(ids[i]) ?? [];
            for (var rank = 0; rank < properties.Length; rank++)
            {
                if (properties[rank].type != type)
                {
                    EngineLog.Warn("ConfigInfoType mismatch, please check asset and property ID.");
                    return false;
                }

                into.Add(new(parts[i]!, properties[rank], i, rank));
            }
        }

        return true;
    }

    /// <summary>What the avatar has, or else the default; empty when there is neither.</summary>
    public static string ValueOf(
        CharacterAssetController avatar, CharacterAssetInfoBase part, AssetConfigInfoEntry info) =>
        avatar.GetAssetProperty(part, info.key) is { Length: > 0 } value ? value : info.value ?? "";
}
