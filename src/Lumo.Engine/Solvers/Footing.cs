namespace Lumo.Engine;

/// <summary>How the ground under a foot differs from the level floor that clips are made on.</summary>
readonly record struct Footing(float Rise, Quaternion Tilt)
{
    public static Footing Level => new(0, Quaternion.Identity);

    /// <summary>Arrives exactly, so that a body on level ground costs nothing.</summary>
    public Footing Towards(Footing goal, float share)
    {
        var next = new Footing(Maths.Lerp(Rise, goal.Rise, share), Quaternion.Lerp(Tilt, goal.Tilt, share));
        return Math.Abs(next.Rise - goal.Rise) < 1e-4f && (next.Tilt - goal.Tilt).LengthSquared() < 1e-7f ? goal : next;
    }
}
