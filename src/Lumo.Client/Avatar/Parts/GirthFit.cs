namespace Lumo.Character;

/// <summary>
/// Widens a rigid accessory with the limb that it goes round, which its attachment node never does.
/// It moves the mesh only: the part's own node belongs to the assembler.
/// </summary>
public class GirthFit : Component
{
    /// <summary>The names of the bones that give the limb its girth there, each as much as the others.</summary>
    public string[] bones = [];

    readonly List<Node> _limb = [];

    protected override void OnLate()
    {
        if (!_limb.TrueForAll(bone => bone)) _limb.Clear();
        if (_limb.Count == 0 && InParents<CharacterAssetController>().OrNull()?.bodyBoneMap is { } map)
            _limb.AddRange(bones.Where(map.ContainsKey).Select(bone => map[bone]));
        if (_limb.Count == 0 || Node.Parent.OrNull() is not { } mount) return;

        var (girth, shift) = (Vector3.Zero, Vector3.Zero);
        foreach (var bone in _limb)
        {
            girth += bone.LocalScale / _limb.Count;
            shift += bone.LocalPosition / _limb.Count;
        }

        // The size of the hand scales a watch's node, but not the wrist. No joint is stretched along z.
        var ratio = _limb[0].Parent!.WorldScale.Z / mount.WorldScale.Z;
        var (size, mesh) = (girth * ratio, Node.Child(0));
        var place = (mount.LocalPosition * (girth - Vector3.One) + shift * ratio) / Node.LocalScale;
        if (Maths.Near(size, mesh.LocalScale) && Maths.Near(place, mesh.LocalPosition)) return;

        (mesh.LocalScale, mesh.LocalPosition) = (size, place);
    }
}
