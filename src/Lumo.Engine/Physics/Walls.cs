namespace Lumo.Engine;

/// <summary>Keeps a disc, the outline of a standing person, apart from what it could bump into.</summary>
static class Walls
{
    /// <summary>A disc that was put too near to a wall leaves it by so much in a step, without a jerk.</summary>
    const float Relief = 0.01f;

    const float Touching = 1e-4f;

    /// <summary>Sine of the angle from which two walls make a corner and not a bend.</summary>
    const float Corner = 0.2f;

    const int Rounds = 8;

    /// <summary>
    /// Moves the disc, by no more than its radius, and along what stands in its way. It never comes nearer to a wall
    /// than its radius, or than it was before.
    /// </summary>
    public static Vector2 Slide(Span<Slice> walls, Vector2 from, Vector2 to, float radius)
    {
        foreach (ref var wall in walls)
        {
            var gap = wall.Gap(from, out var side);
            (wall.Room, wall.Side) = (Math.Min(gap, radius), side);
        }

        return Clear(walls, to, Relief, radius) ?? Clear(walls, to, 0, radius) ?? from;
    }

    /// <summary>None when the walls leave no room there.</summary>
    static Vector2? Clear(ReadOnlySpan<Slice> walls, Vector2 at, float relief, float radius)
    {
        var before = Vector2.Zero;
        for (var round = 0; round < Rounds; round++)
        {
            var (deepest, outwards) = (Touching, Vector2.Zero);
            foreach (ref readonly var wall in walls)
            {
                if (wall.Side == Vector2.Zero) continue;
                var gap = wall.Gap(at, out var away);

                // Beyond a thin wall: back to the side that it came from.
                if (Vector2.Dot(away, wall.Side) <= 0) (gap, away) = (-gap, wall.Side);
                var lacking = Math.Min(wall.Room + relief, radius) - gap;
                if (lacking > deepest) (deepest, outwards) = (lacking, away);
            }

            if (outwards == Vector2.Zero) return at;

            // In a corner it goes along the first wall until it is clear of the second.
            var along = new Vector2(-before.Y, before.X);
            var share = Vector2.Dot(along, outwards);
            at += Math.Abs(share) > Corner ? along * (deepest / share) : outwards * deepest;
            before = outwards;
        }

        return null;
    }
}
