using Lumo.Character;
using static Lumo.Character.CharacterAssetInfoBase;
using static Lumo.Character.CharacterAssetInfoBase.AssetTypeKey;

namespace Lumo.App.Panel;

// Outfits: all that an avatar wears, without the avatar and its hair.
public partial class PinchDataManager
{
    static readonly AssetTypeKey[] Hair = [hairBack, hairOver, hairFront, hairSide];

    static readonly AssetTypeKey[] Worn =
    [
        accessories, clothesGloves, clothesBra, clothesShorts, clothesTop, clothesBottom, clothesPantyhose,
        clothesSocks, clothesShoes, clothesCoat,
    ];

    /// <summary>What the own avatar wears, as JSON; none without one.</summary>
    public string? GetClothesSuitConfigJson()
    {
        if (Avatar.OrNull()?.currentConfig?.DuplicateConfig() is not { } outfit) return null;
        (outfit.bodyAsset, outfit.headAsset) = (null, null);
        (outfit.bodyParameters, outfit.headParameters) = (null!, null!);
        foreach (var type in Hair) outfit.singleUseAssets[type] = null!;
        return JsonText.Write(outfit);
    }

    /// <summary>
    /// Dresses the own avatar in an outfit, all at once; what the outfit lacks is taken off. Face, body and hair stay;
    /// of the outfit's own hair, only what the avatar has none of is put on.
    /// </summary>
    /// <returns>False, and nothing has changed, when a piece cannot be had.</returns>
    public Task<bool> CreatPresetString(CharacterConfig outfit)
    {
        var clothes = outfit.singleUseAssets.Where(slot => slot.Value != null
            && (Worn.Contains(slot.Key) || (Hair.Contains(slot.Key) && !HasHair(slot.Key)))).ToArray();
        return PutOn(new()
        {
            unsetSingleUseAssets = [.. Worn.Except(clothes.Select(slot => slot.Key))],
            singleUseAssets = [.. clothes.Select(slot => slot.Value)],
            accessoriesAssets = outfit.accessoriesAssets,
        });

        static bool HasHair(AssetTypeKey type) => Avatar.OrNull()?.GetCharacterSingleUseAssetByKey(type);
    }

    /// <summary>Gives the own avatar a ready-made look, all at once.</summary>
    /// <returns>False, and nothing has changed, when a part of it cannot be had.</returns>
    public async Task<bool> PutOn(CharacterPreset look)
    {
        using var parts = new PartsInAdvance(
            [.. look.singleUseAssets ?? [], .. look.accessoriesAssets ?? []], download: true);
        if (!await parts.AreThere || !Avatar) return false;
        await Avatar.ApplyPreset(look);
        return true;
    }
}
