namespace Lumo;

/// <summary>
/// Lets a tail or ribbon swing: every segment's tip lags behind its rest position, and the bones turn towards the tips.
/// </summary>
public class PFSC_DynamicChain : Component
{
    /// <summary>The first poses of a figure jump, so the tips are put to rest in each of these frames.</summary>
    const int SettlingFrames = 3;

    public Engine.Node Root, End;
    public List<Node> Nodes = [];
    public float AverageLength;

    /// <summary>The driven bones, one for each segment.</summary>
    public List<Engine.Node> Hierarchy = [];

    public float Tension = 2, Dampening = 2, RotSpeed = 2;
    public float FR_From = 0.02f, FR_To = 0.06f, FR_Visiblity = 0.5f;

    /// <summary>Tips are held near fixed points of the root instead of their own rest positions.</summary>
    public bool RootStrict;

    int _firstFrame;

    /// <summary>Puts every tip at its rest position.</summary>
    public void StartThis()
    {
        var parent = Root.ToWorld;
        foreach (var segment in Nodes)
        {
            parent = segment.WorldTM = segment.lRigidTM * parent;
            segment.Effector = segment.Tip;
        }
    }

    protected override void OnLate()
    {
        if (!Root) return;
        if (_firstFrame < SettlingFrames)
        {
            StartThis();
            _firstFrame++;
        }

        var parent = Root.ToWorld;
        for (var i = 0; i < Nodes.Count; i++)
        {
            var segment = Nodes[i];
            segment.WorldTM = segment.lRigidTM * parent;
            MoveTip(segment);
            TurnToTip(segment);
            parent = segment.WorldTM;

            var bone = segment.SkinlTM * parent;
            Hierarchy[i].Place(bone.Translation, Look(Vector3.UnitZ, bone));
        }
    }

    /// <summary>The rotation that looks along a direction of a frame, with the frame's y axis up.</summary>
    static Quaternion Look(Vector3 direction, Matrix4x4 frame) =>
        Maths.Look(Vector3.TransformNormal(direction, frame), Vector3.TransformNormal(Vector3.UnitY, frame));

    /// <summary>The shortest turn from the forward axis onto a direction.</summary>
    static Quaternion SwingTo(Vector3 direction)
    {
        var half = new Quaternion(Vector3.Cross(Vector3.UnitZ, direction), direction.Length() + direction.Z);
        if (half.LengthSquared() > 1e-20f) return Quaternion.Normalize(half);
        return direction.Z < 0 ? new Quaternion(Vector3.UnitY, 0) : Quaternion.Identity;
    }

    void MoveTip(Node segment)
    {
        var rest = segment.Tip;
        var pull = rest - segment.Effector;
        segment.wMoveDir = Vector3.Lerp(segment.wMoveDir, pull, Maths.Clamp01(Clock.Delta * Dampening));
        segment.Effector += segment.wMoveDir * Clock.Delta * Tension;

        var anchor = RootStrict ? Root.PointToWorld(segment.SPoint) : rest;
        var stray = Vector3.Distance(anchor, segment.Effector);
        if (stray > segment.FreedomRadius && stray > 0)
        {
            segment.Effector = Vector3.Lerp(anchor, segment.Effector, segment.FreedomRadius / stray);
        }
    }

    void TurnToTip(Node segment)
    {
        if (!Matrix4x4.Invert(segment.WorldTM, out var toLocal)) return;
        var swing = SwingTo(Vector3.Transform(segment.Effector, toLocal));
        segment.rot = Quaternion.Slerp(segment.rot, swing, Maths.Clamp01(RotSpeed * Clock.Delta));

        var rotation = Look(Vector3.Transform(Vector3.UnitZ, segment.rot), segment.WorldTM);
        segment.WorldTM = Matrix4x4.CreateFromQuaternion(rotation) with { Translation = segment.WorldTM.Translation };
    }

    /// <summary>One segment; it runs along the z axis of its frame.</summary>
    [Serializable]
    public new class Node
    {
        /// <summary>The rest frame, relative to the segment before or to the root.</summary>
        public Matrix4x4 lRigidTM = Matrix4x4.Identity;

        public Matrix4x4 WorldTM = Matrix4x4.Identity;
        public float Length;

        /// <summary>The swing away from the rest frame.</summary>
        public Quaternion rot = Quaternion.Identity;

        /// <summary>The simulated tip, in the world.</summary>
        public Vector3 Effector;

        public float FreedomRadius = 0.1f;

        /// <summary>The tip's anchor in the root's space, for <see cref="RootStrict"/>.</summary>
        public Vector3 SPoint;

        /// <summary>The bone's frame, relative to the segment's.</summary>
        public Matrix4x4 SkinlTM = Matrix4x4.Identity;

        public Vector3 wMoveDir;

        internal Vector3 Tip => Vector3.Transform(Vector3.UnitZ * Length, WorldTM);
    }
}
