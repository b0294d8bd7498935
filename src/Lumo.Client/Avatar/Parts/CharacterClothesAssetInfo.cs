namespace Lumo.Character;

/// <summary>A garment. It brings a copy of the skeleton, which it gives up for the body's when it is put on.</summary>
public class CharacterClothesAssetInfo : CharacterAssetInfoBase
{
    public Node? referenceBoneRoot;

    /// <summary>Hides the skin below it.</summary>
    public Texture? bodyMask;

    public ClothSheet[] clothComponents = [];

    /// <summary>Its own bones, which hang on the body while it is worn.</summary>
    public List<Node> additionalBones = [];

    public void AddSpringBones()
    {
        var chains = new List<SpringChain>();
        AllInChildren(chains);
        springBones = [.. chains];
    }

    // On a hidden avatar this comes after it was put on, when its chains have moved to the body.
    protected override void OnCreated()
    {
        if (additionalBones.Count == 0) AddSpringBones();
    }
}
