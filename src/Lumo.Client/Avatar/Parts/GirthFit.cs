namespace Lumo.Character;

/// <summary>
/// Widens a rigid accessory with the limb that it goes round, which its attachment node never does.
/// It moves the mesh only: the part's own node belongs to the assembler.
/// </summary>
public class GirthFit : Component
{
    /// <summary>The name of the bone that gives the limb its girth.</summary>
    public string bone = "";

    Node? _limb;

    protected override void OnLate()
    {
        if (!_limb) _limb = InParents<CharacterAssetController>().OrNull()?.bodyBoneMap.GetValueOrDefault(bone);
        if (!_limb || Node.Parent.OrNull() is not { } mount) return;

        // The size of the hand scales a watch's node, but not the wrist. No joint is stretched along z.
        var girth = _limb.LocalScale;
        var size = girth * (_limb.Parent!.WorldScale.Z / mount.WorldScale.Z);
        var mesh = Node.Child(0);
        if (Maths.Near(size, mesh.LocalScale)) return;

        mesh.LocalScale = size;
        mesh.LocalPosition = mount.LocalPosition * (girth - Vector3.One) / Node.LocalScale;
    }
}
