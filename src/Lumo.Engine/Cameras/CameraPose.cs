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
    /// <param name="goal">At share 1.</param>
    /// <param name="share">Of the way.</param>
    /// <param name="middle">The way leads round this place, unless it begins or ends there.</param>
    /// <param name="turn">
    /// How far round, in degrees; 0 at first. The way stays on that side, also when a moving goal makes the other one shorter.
    /// </param>
    public CameraPose Towards(CameraPose goal, float share, Vector3? middle, ref float turn)
    {
        var (from, to) = (Maths.ToAngles(Rotation), Maths.ToAngles(goal.Rotation));
        var place = Vector3.Lerp(Position, goal.Position, share);
        if (middle is { } centre && Bearing(Position - centre) is { } first && Bearing(goal.Position - centre) is { } last)
        {
            // The view turns with the place, or it would look away half-way.
            turn += Maths.DeltaAngle(first.Angle + turn, last.Angle);
            from.Y += share * turn;
            to.Y -= (1 - share) * turn;
            var distance = Maths.Lerp(first.Distance, last.Distance, share);
            var (sin, cos) = MathF.SinCos(float.DegreesToRadians(first.Angle + share * turn));
            place = new Vector3(centre.X + distance * sin, place.Y, centre.Z + distance * cos);
        }

        for (var axis = 0; axis < 3; axis++) from[axis] = Maths.LerpAngle(from[axis], to[axis], share);
        return new CameraPose(place, Maths.FromAngles(from), Maths.Lerp(Fov, goal.Fov, share));
    }

    /// <summary>As seen from above; none right at the middle.</summary>
    static (float Angle, float Distance)? Bearing(Vector3 offset)
    {
        const float Nearest = 0.5f;
        var distance = new Vector2(offset.X, offset.Z).Length();
        return distance < Nearest ? null : (float.RadiansToDegrees(MathF.Atan2(offset.X, offset.Z)), distance);
    }
}
