namespace Lumo.Character;

/// <summary>Lets out a woman's garment for a man. A man's hangs loose on a woman as it is.</summary>
static class WomansCut
{
    /// <summary>A man's size over a woman's round the bones with such a word in their names.</summary>
    static readonly (string Word, Vector3 Size)[] Men =
    [
        ("Waist_02", new(1.08f, 1, 1.02f)), ("Waist_01", new(1.22f, 1, 1.1f)), ("Spine", new(1.32f, 1, 1.15f)),
        ("Chest", new(1.32f, 1, 1.15f)), ("Neck", new(1.38f, 1, 1.38f)), ("Head", new(1.38f, 1, 1.38f)),
        ("Shoulder", new(1.2f)), ("Arm", new(1.08f, 1.2f, 1.23f)), ("Elbow", new(1.08f, 1.2f, 1.25f)),
        ("Wirst", new(1.08f, 1.2f, 1.24f)), ("Wrist", new(1.08f, 1.2f, 1.24f)), ("Leg", new(1.04f, 1, 1.07f)),
        ("Hand", new(1.14f)), ("Proximal", new(1.14f)), ("Intermediate", new(1.14f)), ("Distal", new(1.14f)),
    ];

    /// <summary>Binds the garment to nodes of its own on the bones of the man.</summary>
    public static void LetOut(CharacterClothesAssetInfo clothes, Node?[] bones)
    {
        for (var i = 0; i < bones.Length; i++)
        {
            if (bones[i].OrNull() is not { } bone) continue;
            var size = Array.Find(Men, entry => bone.Name.Contains(entry.Word)).Size;
            if (size == default) continue;
            var fit = bones[i] = new SceneObject(bone.Name + "_WomansCut", bone).Node;
            fit.LocalScale = size;
            clothes.additionalBones.Add(fit);
        }
    }
}
