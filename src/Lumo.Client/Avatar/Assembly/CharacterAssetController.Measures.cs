namespace Lumo.Character;

public partial class CharacterAssetController
{
    const float CapsuleRadius = 0.22f;

    public CharacterBodyInfo characterBodyInfo = new();

    /// <summary>The length of the line through the points.</summary>
    public static float GetTotalLength(IReadOnlyList<Vector3> points) =>
        points.Zip(points.Skip(1), Vector3.Distance).Sum();

    /// <summary>Measures the body and fits the capsule to it; after saving, also the pace of its walk.</summary>
    public void CalculateCollider(bool fromSave)
    {
        CalculateCharacterBodyInfo();
        if (_characterController == null) return;

        if (fromSave) _characterController.SetMovementMultiplier(characterBodyInfo.LegLength);
        if (bodyAssetInfo == null) return;

        foreach (var mesh in bodyAssetInfo.skinnedMeshInfos.Where(mesh => mesh.key == "body_mesh"))
        {
            if (mesh.skinnedMeshRenderer.OrNull()?.Bounds.Size.Y is { } height)
                _characterController.SetCapsuleDimensions(CapsuleRadius, height, height / 2);
        }
    }

    /// <summary>A missing bone ends it; the measures from that one on keep their old values.</summary>
    public void CalculateCharacterBodyInfo()
    {
        var body = characterBodyInfo;
        try
        {
            body.HeadLength = Along("AccNode_HeadUpper", "Joint_Head_", "Joint_Neck");
            body.ArmLength = Along("Joint_L_UpperArm", "Joint_L_LowerArm", "Joint_L_Hand");
            body.HandLength = Along("Joint_L_Hand", "Joint_L_MiddleProximal", "Joint_L_MiddleIntermediate",
                "Joint_L_MiddleDistal", "Joint_L_MiddleEndings");
            body.LegLength = Along("Joint_L_UpperLeg", "Joint_L_LowerLeg", "Joint_L_Foot", "Joint_L_Heel");
            body.FeetLength = Along("Joint_L_Foot", "Joint_L_Heel", "Joint_L_Toes");
            body.ShoulderHeight = body.LegLength + Along("Joint_L_Shoulder", "Joint_UpperChest", "Joint_Chest",
                "Joint_Spine", "Joint_Waist_01", "Joint_Waist_02", "Joint_L_UpperLeg");
            body.Height = body.ShoulderHeight + body.HeadLength;
            body.ShoulderWidth = Along("Joint_L_UpperArm", "Joint_R_UpperArm");
        }
        catch (KeyNotFoundException)
        {
            DebugTool.D("Calculate failed, probably missing a bone", this, DebugTool.Type.Error);
        }

        float Along(params string[] bones) =>
            GetTotalLength(Array.ConvertAll(bones, bone => bodyBoneMap[bone].Position));
    }

    /// <summary>In metres, along the bones of the left side.</summary>
    public class CharacterBodyInfo
    {
        const float KneeShare = 0.56f;

        public float HeadLength, ArmLength, HandLength, LegLength, FeetLength, ShoulderHeight, Height, ShoulderWidth;

        /// <summary>Of who stands. It is the same on all devices, whatever the avatar does there just now.</summary>
        public float KneeHeight => KneeShare * LegLength;
    }
}
