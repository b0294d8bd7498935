/*
 * Puts an instantiated part on the avatar and takes it off again. Place is the way in for the
 * load: it runs ProcessLoadedAsset, which finds the parent node, clears what conflicts, enters the
 * part in the shared tables and then fits it by kind. TakeOff reverses those entries and ends in
 * Release, which returns the part to AssetManager and destroys its object. Both directions work on
 * singleUseAssets, accessoriesAssets, transformInfoTable and skinnedMeshInfoTable, so an entry
 * added on one side needs its removal on the other.
 */
using Lumo.App.Config;
using Lumo.AssetBundles;
using static Lumo.Character.CharacterAssetInfoBase;

namespace Lumo.Character;

// Hanging a part on the avatar and taking it off again.
public partial class CharacterAssetController
{
    const int PartLayer = 8;

    /// <summary>Nominal: avatars are culled as a whole.</summary>
    static readonly Bounds BoundPartBox = new(new Vector3(0, -0.2f, 0), Vector3.One);

    public static int CompareConfigInfo(AssetConfigInfoEntry a, AssetConfigInfoEntry b) => a.type.CompareTo(b.type);

    /// <summary>Puts a fresh copy of a part on the avatar, in place of what cannot be worn with it.</summary>
    /// <param name="asset">A child of the avatar.</param>
    /// <param name="destroyedAssets">The names of what it displaced; none when it was not put on.</param>
    public void ProcessLoadedAsset(CharacterAssetInfoBase? asset, out List<string>? destroyedAssets)
    {
        // Null is the sign of refusal that Place tests for; an empty list means that the part is
        // on and displaced nothing.
        destroyedAssets = null;
        if (!asset || IsSecondBodyOrHead(asset)) return;
        asset.Object.Active = true;
        // Hanging comes before making room, so that a part which is refused here has not cost the
        // avatar anything it wore.
        if (!Hang(asset)) return;

        destroyedAssets = [];
        // The sort is stable, so entries of equal type keep their order among themselves.
        asset.configInfo = [.. asset.configInfo.Order(Comparer<AssetConfigInfoEntry>.Create(CompareConfigInfo))];
        // Room is made before filing, because the conflicts are looked up in the same tables; a
        // part filed first would find itself in its slot and be removed.
        MakeRoom(asset, destroyedAssets);
        File(asset);
        if (asset.useRootBone) BindToSkeleton(asset);
        if (asset.useSpringBoneColliders) ConnectSprings(asset);
        FitByKind(asset);
        foreach (var renderer in asset.Below<Renderer>()) renderer.Object.Layer = PartLayer;
        // The part came after the avatar was hidden, so the hiding is applied once more to include
        // it.
        if (_hiddenByCamera) HideFromCamera(true);
        Object.Tag = "Character";
    }

    static string? RootOf(AssetTypeKey type) => type switch
    {
        AssetTypeKey.clothesBra => "root_bra",
        AssetTypeKey.clothesShorts => "root_shorts",
        AssetTypeKey.clothesTop => "root_clothes_top",
        AssetTypeKey.clothesBottom => "root_clothes_bottom",
        AssetTypeKey.clothesPantyhose => "root_pantyhose",
        AssetTypeKey.clothesSocks => "root_socks",
        AssetTypeKey.clothesShoes => "root_shoes",
        AssetTypeKey.clothesGloves => "root_gloves",
        AssetTypeKey.clothesCoat => "root_coat",
        _ => null,
    };

    static bool SameName(string? a, string? b) => string.Equals(a, b, StringComparison.OrdinalIgnoreCase);

    /// <summary>
    /// The asset key in front keeps meshes of the same name apart when they belong to different
    /// parts. File and TakeOff must build the key alike, or entries stay behind.
    /// </summary>
    static string MeshKey(CharacterAssetInfoBase part, SkinnedMeshInfo mesh) => $"{part.assetKey}.{mesh.key}";

    static bool Displaces(CharacterAssetInfoBase accessory, CharacterAssetInfoBase worn)
    {
        // Unknown and Others say nothing about where an accessory sits, so two of those do not
        // clash by type, only by node or name.
        var sameType = accessory.OrNull() is CharacterAccessoryAssetInfo { accessoryType: var type }
            && type is not (AccessoryType.Unknown or AccessoryType.Others)
            && worn is CharacterAccessoryAssetInfo other && other.accessoryType == type;
        // Without the check for empty, two accessories that name no parent would count as sharing
        // one, since SameName holds for two nulls.
        var sameNode = !string.IsNullOrEmpty(worn.defaultParentTranformKey)
            && SameName(worn.defaultParentTranformKey, accessory.defaultParentTranformKey);
        return sameType || sameNode || accessory.CleanedName == worn.CleanedName;
    }

    // They go at once, so that nobody finds their bones by name any more; but only after all were given back, since
    // some hang on others.
    static void Release(params CharacterAssetInfoBase[] parts)
    {
        foreach (var part in parts)
        {
            part.ReleaseTextures();
            // The manager may already be gone, in which case only the object is destroyed.
            AssetManager.Instance.OrNull()?.DestroyInstance(part);
        }

        // The filter runs as the loop advances, so a part that went down with the one it hung on
        // is skipped.
        foreach (var part in parts.Where(part => part)) DestroyNow(part.Object);
    }

    /// <returns>What the part displaced; none when it could not be put on and was given back.</returns>
    List<string>? Place(CharacterAssetInfoBase part)
    {
        ProcessLoadedAsset(part, out var displaced);
        if (displaced == null) Release(part);
        return displaced;
    }

    // Everything else hangs on these two, so only a new load exchanges them.
    bool IsSecondBodyOrHead(CharacterAssetInfoBase part) =>
        part.assetTypeKey is AssetTypeKey.body or AssetTypeKey.head && singleUseAssets.ContainsKey(part.assetTypeKey);

    bool Hang(CharacterAssetInfoBase part)
    {
        const string Consequence = "; Loaded asset can't be correctly placed.";
        var key = RootOf(part.assetTypeKey) ?? part.defaultParentTranformKey;
        // Without a key the part stays where it was instantiated, directly under the avatar, and
        // counts as placed.
        if (string.IsNullOrEmpty(key)) return true;
        if (!transformInfoTable.TryGetValue(key, out var parent))
        {
            EngineLog.Warn("asset defaultParentTransformKey not found in transformInfoTable, key = "
                + part.defaultParentTranformKey + Consequence);
            // An unknown key is tolerated, unlike a known key whose node is gone: that one returns
            // false below, and Place gives the part back.
            return true;
        }

        if (parent) part.Node.SetParent(parent, keepWorld: false);
        else EngineLog.Warn("transformInfoTable has null entry, key = " + key + Consequence);
        return parent;
    }

    void MakeRoom(CharacterAssetInfoBase part, List<string> displaced)
    {
        var type = part.assetTypeKey;
        // Incompatibility counts in both directions: a coat that lists clothesTop empties that
        // slot here, and a worn top that lists clothesCoat goes in the later loop. Accessories
        // have no single slot and are judged by Displaces instead.
        foreach (var slot in part.incompatibleTypes.Except([AssetTypeKey.unknown, AssetTypeKey.accessories]))
            Empty(slot);
        if (type == AssetTypeKey.accessories)
        {
            // The loop walks a copy, since removing changes the list.
            foreach (var worn in accessoriesAssets.Where(worn => Displaces(part, worn)).Reverse().ToArray())
            {
                displaced.Add(worn.CleanedName);
                RemoveAccessory(worn);
            }

            return;
        }

        foreach (var worn in singleUseAssets.Where(worn => worn.Value.incompatibleTypes.Contains(type)).ToArray())
            Empty(worn.Key);
        Empty(type);

        // Emptying only hides a back hair.
        if (singleUseAssets.TryGetValue(type, out var hidden)) TakeOff(hidden);

        void Empty(AssetTypeKey slot)
        {
            if (!singleUseAssets.TryGetValue(slot, out var worn)) return;
            // The name is read before the removal, which may destroy the part.
            displaced.Add(worn.CleanedName);
            RemoveSingleUseAsset(slot);
        }
    }

    void File(CharacterAssetInfoBase part)
    {
        if (part.assetTypeKey == AssetTypeKey.accessories) accessoriesAssets.Add(part);
        else singleUseAssets[part.assetTypeKey] = part;
        // From here on later parts can hang on the nodes this one brings, as Hang searches the
        // same table.
        foreach (var info in part.transformInfos) transformInfoTable[info.key] = info.transform;
        foreach (var info in part.skinnedMeshInfos)
            skinnedMeshInfoTable[MeshKey(part, info)] = info.skinnedMeshRenderer;
        meshRenderers.AddRange(part.Below<MeshRenderer>().Where(renderer => renderer.Object.Active));
    }

    void FitByKind(CharacterAssetInfoBase part)
    {
        switch (part)
        {
            case CharacterHairAssetInfo hair:
                hair.clothComponents = [.. hair.Below<ClothSheet>()];
                if (hair.clothComponents.Length > 0) AddClothColliders(hair);
                break;
            case CharacterClothesAssetInfo clothes:
                CoverBody(clothes);
                if (clothes is CharacterShoeAssetInfo shoes) shoeAssetInfo = shoes;
                break;
            case CharacterAccessoryAssetInfo accessory:
                FitToModel(accessory);
                break;
        }
    }

    void CoverBody(CharacterClothesAssetInfo clothes)
    {
        if (!bodyAssetInfo) return;
        // TakeOff removes the same mask again, so clothes.bodyMask must not change while they are
        // worn.
        bodyAssetInfo.SetBodyMask(clothes.bodyMask);
        var bothFemale = clothes.bodyType == BodyType.HumanFemale && bodyAssetInfo.bodyType == BodyType.HumanFemale;
        if (clothes.assetTypeKey == AssetTypeKey.clothesTop && bothFemale) bodyAssetInfo.HideBra();
    }

    void FitToModel(CharacterAccessoryAssetInfo accessory)
    {
        // The first override that matches the body or the head wins, and without a match the pose
        // stays. The name need only contain the model's, in any case: "orvinhead" fits
        // "CfOrvinHeadNew". The values are local, so the accessory must already hang on its
        // parent.
        var fit =
            Array.Find(accessory.transformOverrides, fit => IsModel(bodyAssetInfo, fit) || IsModel(headAssetInfo, fit));
        if (fit == null) return;
        var node = accessory.Node;
        (node.LocalPosition, node.LocalAngles, node.LocalScale) = (fit.position, fit.rotation, fit.scale);

        static bool IsModel(Component? model, CharacterAccessoryAssetInfo.TransformOverride fit) =>
            model && model.Name.Contains(fit.baseModelName, StringComparison.OrdinalIgnoreCase);
    }

    /// <summary>Undoes all that placing did, and gives the part back. The record is not touched.</summary>
    void TakeOff(CharacterAssetInfoBase part)
    {
        // A single-use part is removed by its type, not by identity, so it has to go before a
        // successor is filed in the slot.
        if (!accessoriesAssets.Remove(part)) singleUseAssets.Remove(part.assetTypeKey);
        foreach (var info in part.transformInfos) transformInfoTable.Remove(info.key);
        foreach (var info in part.skinnedMeshInfos) skinnedMeshInfoTable.Remove(MeshKey(part, info));
        meshRenderers.RemoveAll(part.Below<MeshRenderer>().Contains);
        if (part == shoeAssetInfo) shoeAssetInfo = null;
        if (part is CharacterHairAssetInfo hair) DropCloth(hair.clothComponents);
        if (part is CharacterClothesAssetInfo clothes)
        {
            bodyAssetInfo.OrNull()?.RemoveBodyMask(clothes.bodyMask);
            if (clothes.assetTypeKey == AssetTypeKey.clothesTop) bodyAssetInfo.OrNull()?.ShowBra();
            DropCloth(clothes.clothComponents);
            DropBones(clothes);
        }

        // Giving back comes last, because the steps above still read the part's renderers, cloth
        // and bones.
        Release(part);
    }
}
