using Lumo.App.Config;

namespace Lumo.Character;

// Keeps a shaped body on its feet, and out of the way of a camera inside its head.
[Order(-10)]
public partial class CharacterAssetController
{
    /// <summary>How far the heel bone lies above the ground, at scale 1.</summary>
    const float SoleThickness = 0.014f;

    const float MostFootPitch = 30, LeastToePitch = -50, MostToeAngle = 10;

    /// <summary>Feet and heels, then the toes.</summary>
    static readonly string[] FootBones =
        ["Joint_L_Foot", "Joint_R_Foot", "Joint_L_Heel", "Joint_R_Heel", "Joint_L_Toes", "Joint_R_Toes"];

    /// <summary>Hides the avatar while the camera is nearer to its head than <see cref="disableDistance"/>.</summary>
    public bool nearDisable;

    public float disableDistance = 0.4f;

    public bool IsHiddenByCamera => _hiddenByCamera;

    readonly (Node? Bone, Quaternion Plain, Quaternion Tilted)[] _feet =
        new (Node?, Quaternion, Quaternion)[FootBones.Length];
    float _rawHeightOffset, _lastKnownScale;
    bool _hiddenByCamera;

    /// <summary>An angle above 180 degrees as the negative one that it stands for.</summary>
    public static float CheckAngle(float angle) => angle > 180 ? angle - 360 : angle;

    public SceneObject? GetSceneObjectInMap(string boneName) => BoneNamed(boneName).OrNull()?.Object;

    public BodyType GetBodyType() => bodyAssetInfo.OrNull()?.bodyType ?? BodyType.HumanFemale;

    public FootGrounder? GetGrounder() => bodyAssetInfo.OrNull()?.Grounder;

    public HandPoser? GetLeftHandPoser() => bodyAssetInfo.OrNull()?.LeftHandPoser;

    public HandPoser? GetRightHandPoser() => bodyAssetInfo.OrNull()?.RightHandPoser;

    /// <summary>
    /// Measures where the heels are, now or at the end of the frame. Needed whenever the legs have changed.
    /// </summary>
    public void UpdateBodyTransform(bool wait) => Calibrate(wait).Forget();

    protected override void OnLate()
    {
        if (_hiddenByCamera && !nearDisable) HideFromCamera(false);
        if (animator != null && !animator.Enabled) return;

        UntiltFeet();
        var lift = SoleThickness;
        if (shoeAssetInfo != null)
        {
            if (!TiltFeet(shoeAssetInfo)) return;
            lift += shoeAssetInfo.heightChange;
        }

        BoneNamed("Joint_Root").OrNull()?.LocalPosition = Vector3.UnitY * (lift * _lastKnownScale - _rawHeightOffset);
        if (nearDisable) CheckCameraDistance();
    }

    Node? BoneNamed(string name) => bodyBoneMap.GetValueOrDefault(name).OrNull();

    async Task Calibrate(bool wait)
    {
        if (bodyAssetInfo == null) return;

        var grounder = GetGrounder();
        if (grounder != null) (grounder.Enabled, grounder.HeightOffset) = (false, 0);
        bodyAssetInfo.Node.LocalPosition = Vector3.Zero;
        if (wait) await Wait.FrameEnd();
        if (!Alive || bodyAssetInfo == null || !MeasureHeels()) return;

        grounder.OrNull()?.Enabled = true;
        foreach (var (name, node) in transformInfoTable)
        {
            if (IsAttachmentNode(name)) node.OrNull()?.Get<UniformScale>().OrNull()?.UpdateScale();
        }
    }

    bool MeasureHeels()
    {
        var (root, left, right) = (BoneNamed("Joint_Root"), BoneNamed("Joint_L_Heel"), BoneNamed("Joint_R_Heel"));
        if (root == null || left == null || right == null)
        {
            EngineLog.Error("The body cannot be calibrated without Joint_Root, Joint_L_Heel and Joint_R_Heel.", this);
            return false;
        }

        // Whoever sits, runs or leaps just now stands on the same heels.
        UntiltFeet();
        root.LocalPosition = Vector3.Zero;
        if (animator) animator.WhileStanding(Measure);
        else Measure();
        return true;

        void Measure()
        {
            _rawHeightOffset = Math.Min(left.Position.Y, right.Position.Y) - Node.Position.Y;
            _lastKnownScale = left.WorldScale.Y;
            animator.OrNull()?.LegLift = SoleThickness - _rawHeightOffset / root.WorldScale.Y;
        }
    }

    /// <summary>False, with nothing touched, when a bone is missing.</summary>
    bool TiltFeet(CharacterShoeAssetInfo shoe)
    {
        for (var i = 0; i < FootBones.Length; i++) _feet[i].Bone = BoneNamed(FootBones[i]);
        if (Array.Exists(_feet, foot => foot.Bone == null) || BoneNamed("Joint_Root") == null)
        {
            Array.Clear(_feet);
            return false;
        }

        // Foot and heel share the shoe's angle.
        var half = Math.Clamp(shoe.footBoneAngle / 2, 0, MostFootPitch);
        var toe = Math.Clamp(shoe.toeBoneAngle, LeastToePitch, MostToeAngle);
        for (var i = 0; i < FootBones.Length; i++)
        {
            var bone = _feet[i].Bone!;
            var (plain, angles) = (bone.LocalRotation, bone.LocalAngles);
            var isToe = i >= FootBones.Length - 2;
            var pitch = CheckAngle(angles.X + (isToe ? toe : half));
            bone.LocalAngles =
                angles with { X = isToe ? Math.Max(pitch, LeastToePitch) : Math.Min(pitch, MostFootPitch) };
            _feet[i] = (bone, plain, bone.LocalRotation);
        }

        return true;
    }

    // Where no animation has posed a bone anew, last frame's tilt is still on it and must not add up.
    void UntiltFeet()
    {
        foreach (var (bone, plain, tilted) in _feet)
        {
            if (bone != null && bone.LocalRotation == tilted) bone.LocalRotation = plain;
        }

        Array.Clear(_feet);
    }

    // Only a crossing switches the meshes, so that others may hide and show single ones meanwhile.
    void CheckCameraDistance()
    {
        var (camera, head) = (Camera.Main, BoneNamed("AccNode_HeadsLower"));
        if (camera == null || head == null) return;

        var distance = Vector3.Distance(camera.Node.Position, head.Position);
        if (_hiddenByCamera ? distance > disableDistance : distance < disableDistance) HideFromCamera(!_hiddenByCamera);
    }

    void HideFromCamera(bool hidden)
    {
        _hiddenByCamera = hidden;
        meshRenderers.RemoveAll(mesh => mesh == null);

        // A head declares none of its meshes, so they are in no table.
        var face = headAssetInfo.OrNull()?.Below<Renderer>() ?? [];
        Renderer?[] meshes = [.. skinnedMeshInfoTable.Values, .. meshRenderers, .. face];
        foreach (var mesh in meshes) mesh.OrNull()?.Enabled = !hidden;
    }
}
