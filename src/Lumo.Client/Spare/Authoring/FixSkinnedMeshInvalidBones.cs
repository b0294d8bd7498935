namespace Lumo;

public class FixSkinnedMeshInvalidBones : Component
{
    /// <summary>Drops the bones of its skin that no longer exist.</summary>
    public void CheckAndFix()
    {
        var skin = Get<SkinRenderer>()!;
        skin.Bones = Array.FindAll(skin.Bones, bone => bone != null);
    }
}
