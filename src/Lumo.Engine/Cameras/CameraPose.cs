namespace Lumo.Engine;

readonly record struct CameraPose(Vector3 Position, Quaternion Rotation, float Fov)
{
    /// <summary>Angle by angle, so that the horizon stays level on the way.</summary>
    public CameraPose Towards(CameraPose goal, float share)
    {
        var (from, to) = (Maths.ToAngles(Rotation), Maths.ToAngles(goal.Rotation));
        for (var axis = 0; axis < 3; axis++) from[axis] = Maths.LerpAngle(from[axis], to[axis], share);
        return new CameraPose(
            Vector3.Lerp(Position, goal.Position, share), Maths.FromAngles(from), Maths.Lerp(Fov, goal.Fov, share));
    }
}
