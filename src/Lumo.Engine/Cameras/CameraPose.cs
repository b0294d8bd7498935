namespace Lumo.Engine;

readonly record struct CameraPose(Vector3 Position, Quaternion Rotation, float Fov)
{
    /// <summary>The difference is a fraction of a pixel.</summary>
    public bool LooksLike(CameraPose other)
    {
        const float Metres = 2e-4f, Turn = 5e-5f, Degrees = 1e-3f;
        return Vector3.Distance(Position, other.Position) < Metres && Math.Abs(Fov - other.Fov) < Degrees
            && (Quaternion.Conjugate(Rotation) * other.Rotation).AsVector4().AsVector3().Length() < Turn;
    }

    /// <summary>Angle by angle, so that the horizon stays level on the way.</summary>
    public CameraPose Towards(CameraPose goal, float share)
    {
        var (from, to) = (Maths.ToAngles(Rotation), Maths.ToAngles(goal.Rotation));
        for (var axis = 0; axis < 3; axis++) from[axis] = Maths.LerpAngle(from[axis], to[axis], share);
        return new CameraPose(
            Vector3.Lerp(Position, goal.Position, share), Maths.FromAngles(from), Maths.Lerp(Fov, goal.Fov, share));
    }
}
