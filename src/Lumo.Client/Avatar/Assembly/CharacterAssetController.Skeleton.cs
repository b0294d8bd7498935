/*
 * Attaches a loaded part to the body by bone name, with bodyBoneMap as the shared lookup.
 * BindToSkeleton first moves a garment's extra bones onto the body, then redirects cloth and
 * skinned meshes, and only then destroys the garment's own skeleton. DropBones and DropCloth take
 * a garment's bones and cloth out again, while ConnectSprings roots spring chains in the body.
 */
using Lumo.App.Config;

namespace Lumo.Character;

// Binding a part's meshes, chains and cloth to the bones of the body.
public partial class CharacterAssetController
{
    /// <summary>The node and all below it, depth first.</summary>
    static List<Node> Tree(Node root)
    {
        // The list is complete before it is returned, so callers may reparent nodes while walking
        // it.
        var nodes = new List<Node>();
        Add(root);
        return nodes;

        void Add(Node node)
        {
            nodes.Add(node);
            for (var i = 0; i < node.Count; i++) Add(node.Child(i));
        }
    }

    void BindToSkeleton(CharacterAssetInfoBase part)
    {
        var clothes = part as CharacterClothesAssetInfo;
        var ownSkeleton = clothes ? clothes.referenceBoneRoot : null;
        if (clothes)
        {
            if (ownSkeleton) AdoptBones(clothes, ownSkeleton);
            BindCloth(clothes, ownSkeleton);
        }

        foreach (var info in part.skinnedMeshInfos)
        {
            if (info.skinnedMeshRenderer.OrNull() is not { } skin) continue;
            skin.RootBone = transformInfoTable.GetValueOrDefault("root_bone");
            skin.LocalBounds = BoundPartBox;
            // Order and length must stay, because the mesh's weights refer to bones by index; an
            // unmatched bone leaves null in its slot.
            skin.Bones = Array.ConvertAll(skin.Bones, BodyBoneLike);
            if (clothes && clothes.bodyType == BodyType.HumanFemale && GetBodyType() == BodyType.HumanMale)
                WomansCut.LetOut(clothes, skin.Bones);
        }

        // Adopted bones have left this tree by now, so they survive.
        if (ownSkeleton) DestroyNow(ownSkeleton.Object);
    }

    Node? BodyBoneLike(Node? bone)
    {
        if (!bone) return null;
        if (!bodyBoneMap.TryGetValue(bone.Name, out var found)) EngineLog.Warn("bone not found in body: " + bone.Name);
        return found;
    }

    /// <summary>Moves the bones that only the garment has, such as those of a skirt, onto the body.</summary>
    void AdoptBones(CharacterClothesAssetInfo clothes, Node ownSkeleton)
    {
        foreach (var bone in Tree(ownSkeleton))
        {
            // If Skirt_1 hangs under a known Hips and Skirt_2 under Skirt_1, moving Skirt_1
            // registers both, so Skirt_2 is skipped here on its turn.
            if (bodyBoneMap.ContainsKey(bone.Name)) continue;
            if (!bodyBoneMap.TryGetValue(bone.Parent!.Name, out var parent)) continue;

            bone.SetParent(parent, keepWorld: false);
            foreach (var added in Tree(bone))
            {
                clothes.additionalBones.Add(added);
                if (!bodyBoneMap.TryAdd(added.Name, added))
                    EngineLog.Warn("Same bone name found in body: " + added.Name);
            }
        }
    }

    void DropBones(CharacterClothesAssetInfo clothes)
    {
        // Last added goes first: a child destroyed along with its parent would be filtered out
        // here, and its name would stay in bodyBoneMap.
        foreach (var bone in Enumerable.Reverse(clothes.additionalBones).Where(bone => bone))
        {
            // After a name clash the map holds another node under this name, which must stay.
            if (bodyBoneMap.GetValueOrDefault(bone.Name) == bone) bodyBoneMap.Remove(bone.Name);
            DestroyNow(bone.Object);
        }
    }

    void BindCloth(CharacterClothesAssetInfo clothes, Node? ownSkeleton)
    {
        clothes.clothComponents = [.. clothes.Below<ClothSheet>()];
        if (clothes.clothComponents.Length == 0) return;

        var map = (ownSkeleton ? Tree(ownSkeleton) : []).Where(bone => bodyBoneMap.ContainsKey(bone.Name))
            .ToDictionary(bone => bone, bone => bodyBoneMap[bone.Name]);
        foreach (var cloth in clothes.clothComponents) cloth.ReplaceBones(map);
        AddClothColliders(clothes);
    }

    void DropCloth(ClothSheet[] sheets)
    {
        foreach (var cloth in sheets)
        {
            // A sheet that is already destroyed must still leave clothSimulations.
            if (cloth) cloth.ClearColliders();
            clothSimulations.Remove(cloth);
        }
    }

    void ConnectSprings(CharacterAssetInfoBase part)
    {
        foreach (var chain in part.springBones.Where(chain => chain))
        {
            chain.Colliders.AddRange(springBoneColliders);
            // An adopted bone is its own entry in the map, so a chain rooted there needs no
            // rebuild.
            if (!chain.Root || !bodyBoneMap.TryGetValue(chain.Root.Name, out var bone) || bone == chain.Root) continue;
            chain.Root = bone;
            chain.Rebuild();
        }
    }
}
