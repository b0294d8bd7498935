namespace Lumo.Engine;

/// <summary>
/// What dissolves before a virtual camera: walls and furniture that would hide its target, each as a whole or not at all.
/// </summary>
sealed class Sight
{
    /// <summary>Metres below the camera: all that is near, and what reaches up to it.</summary>
    public const float Whole = 2, Level = 0.15f;

    /// <summary>Metres before the camera within which scenery dissolves, unless it looks through more.</summary>
    public const float UsualReach = 1.1f;

    /// <summary>The same for people who pass through a camera that goes with somebody, who is always farther away.</summary>
    public const float Figures = 0.7f;

    /// <summary>
    /// Metres before the target in which scenery stays, so that no furniture beside it is cut in two; those of the lowest
    /// ground below <see cref="VirtualCamera.Lowest"/>, such as the lawn around a paved place; and from there to the tops of
    /// carpets, which are lower than a rail between two feet of a desk.
    /// </summary>
    const float BeforeTarget = 1.4f, AboveFloor = 0.21f, Carpet = 0.085f;

    /// <summary>
    /// Metres above the target at which the fences of furniture end, but not those before walls; and before a wall, where
    /// shelves stand, which have no backs.
    /// </summary>
    const float AboveFurniture = 1.5f, AtWall = 0.5f;

    /// <summary>
    /// Metres above <see cref="VirtualCamera.Lowest"/> at which the fences of all furniture are met; those beside the line of
    /// sight that must be free of it, fewer than an avatar keeps from it; and the steps in which that is tried.
    /// </summary>
    const float FurnitureHeight = 0.85f, BesideSight = 0.2f, TriedStep = 0.1f;

    /// <summary>
    /// Metres below the target from which on a surface is no floor; to the ground, which is seen from so far before it; and
    /// above the ground of who sits there, which stays with its blanket.
    /// </summary>
    const float AboveFloors = 0.6f, AboveGround = 1.1f, Foreground = 1, Blanket = 0.1f;

    /// <summary>
    /// Metres before the camera within which things dissolve; from the front of a wall to its back, which goes with it; and
    /// before the target, where its seat stays.
    /// </summary>
    const float Near = 1.2f, WallDepth = 0.4f, SeatDepth = 0.7f;

    /// <summary>
    /// Metres from the middle of somebody to their outline, to the back of their seat, below the target to their shins, and
    /// before it to whom they are together with.
    /// </summary>
    const float Body = 0.25f, SeatBack = 0.45f, AboveFeet = 0.8f, Company = 1;

    /// <summary>Metres above the target from which on leaves and roofs, which keep no camera out, can hide it.</summary>
    const float LooksDown = 0.4f;

    /// <summary>Metres from the front of an obstacle to its back at the least.</summary>
    const float Skin = 0.02f;

    /// <summary>Metres by which somebody who stays moves, which brings back nothing that has dissolved.</summary>
    const float Sway = 0.1f;

    /// <summary>Metres a second by which reach and drop change.</summary>
    const float Speed = 5;

    readonly List<Collider> _cutInTwo = [];

    /// <summary>For <see cref="Camera.SightReach"/>.</summary>
    public float Reach { get; private set; } = UsualReach;

    /// <summary>
    /// For <see cref="Camera.SightDrop"/>. A camera in front of all obstacles looks over what is lower, such as a garden
    /// wall; one inside an obstacle looks through it.
    /// </summary>
    public float Drop { get; private set; } = Whole;

    /// <summary>For <see cref="Camera.TopDrop"/>.</summary>
    public float TopDrop { get; private set; }

    /// <summary>For <see cref="Camera.FigureWay"/>.</summary>
    public Vector3 FigureWay { get; private set; }

    /// <summary>For <see cref="Camera.OverheadWay"/>.</summary>
    public Vector4 OverheadWay { get; private set; }

    /// <summary>Of a camera that minds no obstacles.</summary>
    public void Reset() => (Reach, Drop, TopDrop, FigureWay, OverheadWay) = (UsualReach, Whole, 0, default, default);

    /// <summary>Of a camera that obstacles pull in.</summary>
    /// <param name="camera">Where it is after that.</param>
    /// <param name="target">What it shows.</param>
    /// <param name="obstacles">Their layers.</param>
    /// <param name="isInside">They would pull it closer than it may come.</param>
    /// <param name="seconds">Since the last frame; null for the first.</param>
    public void LookPast(Vector3 camera, Vector3 target, uint obstacles, bool isInside, float? seconds)
    {
        var foot = target - AboveGround * Vector3.UnitY;
        var sway = Drop > Level ? Sway : 0;
        float? reach = HidesLegs(camera, target, obstacles, sway, out var front) ? Through(front, Body)
            : StandsBefore(camera, foot, obstacles, sway, out front) ? Through(front, SeatDepth) : null;
        var drop = isInside || reach != null ? Whole : Level;
        var step = Speed * seconds ?? Whole;
        Drop += Math.Clamp(drop - Drop, -step, step);
        Reach += Math.Clamp(Math.Max(reach ?? 0, UsualReach) - Reach, -step, step);

        // In steps, because a picture is drawn anew whenever it changes. What stays keeps its top.
        var floor = Phys.Ray(target, -Vector3.UnitY, AboveFloors + Blanket, Phys.Ground, out var ground)
            ? ground.Distance - Blanket : AboveFloors;
        var top = MathF.Round(10 * (camera.Y - target.Y + floor)) / 10;
        TopDrop = Math.Clamp(top, 0, Drop);

        var way = target - camera;

        // Measured level: from above, who sits a little nearer than their chest would be in their own way.
        FigureWay = WayBefore((way with { Y = 0 }).Length());

        // In steps, too.
        var (overhead, height) = (Vector3.Round(10 * WayBefore(way.Length())) / 10, MathF.Round(10 * target.Y) / 10);
        OverheadWay = camera.Y > target.Y + LooksDown ? new(overhead, height) : default;

        Vector3 WayBefore(float length) => Math.Max(1 - Company / length, 0) * way;

        float Through(float wall, float kept) =>
            Math.Min(float.Hypot(wall + WallDepth, camera.Y - foot.Y), Vector3.Distance(camera, target) - kept);
    }

    /// <summary>Of a camera that stays above a floor, and looks through what stands on it.</summary>
    /// <param name="camera">Where it is.</param>
    /// <param name="target">What it shows.</param>
    /// <param name="lowest">See <see cref="VirtualCamera.Lowest"/>.</param>
    /// <param name="hasFurniture">Fences stand round furniture, not along a way that a cabin crosses.</param>
    public void LookThrough(Vector3 camera, Vector3 target, float lowest, bool hasFurniture)
    {
        var stays = hasFurniture ? StaysBefore(target, camera, lowest) : BeforeTarget;
        Reach = Math.Max(Vector3.Distance(target, camera) - stays, UsualReach);
        Drop = camera.Y - lowest + AboveFloor;
        TopDrop = Drop - Carpet;
    }

    /// <summary>
    /// Something near hides the ground before the target, such as a wall of the camera's height, or a balustrade below it,
    /// which would fill the lower part of the picture. It goes as a whole: cut off at the top it would be seen to be hollow.
    /// </summary>
    static bool StandsBefore(Vector3 camera, Vector3 foot, uint obstacles, float sway, out float distance)
    {
        var away = (camera - foot) with { Y = 0 };
        var seen = foot + Math.Min(Foreground / away.Length(), 1) * away - sway * Vector3.UnitY;
        var stands = Phys.Ray(camera, seen - camera, Near, obstacles & ~Phys.Ground, out var hit);
        distance = hit.Distance;
        return stands && hit.Point.Y > foot.Y + AboveGround - AboveFloors;
    }

    /// <summary>
    /// Something wide between the camera and its target hides more than the feet. A post does not, or it would come and go
    /// with each step beside it; nor does what the target sits on, which has no back towards it.
    /// </summary>
    static bool HidesLegs(Vector3 camera, Vector3 target, uint obstacles, float sway, out float distance)
    {
        distance = 0;
        var way = target - (AboveFeet + sway) * Vector3.UnitY - camera;
        var (length, level) = (way.Length() - SeatBack, float.Hypot(way.X, way.Z) / way.Length());
        if (length <= 0 || level == 0) return false;
        var aside = Vector3.Normalize(new(way.Z, 0, -way.X)) * (Body - sway);
        foreach (var edge in (ReadOnlySpan<Vector3>)[aside, -aside])
        {
            if (!Phys.Ray(camera, way + edge, length, obstacles & ~Phys.Ground, out var hit)) return false;
            var leg = camera + way + edge;
            var toBack = Vector3.Distance(leg, hit.Point) - Skin;
            if (!Phys.Ray(leg, hit.Point - leg, toBack, obstacles & ~Phys.Ground, out _)) return false;
            distance = Math.Max(distance, level * hit.Distance);
        }

        return true;
    }

    /// <summary>
    /// Metres before the target in which scenery stays: nothing of a wall through which the camera looks, nor what stands
    /// at it, nor furniture that would be cut in two there.
    /// </summary>
    float StaysBefore(Vector3 target, Vector3 camera, float lowest)
    {
        var (place, way) = (target + AboveFurniture * Vector3.UnitY, (camera - target) with { Y = 0 });
        var stays = Phys.Ray(place, way, BeforeTarget + AtWall, Phys.Fences, out var wall)
            ? Math.Max(wall.Distance - AtWall, 0) : BeforeTarget;
        if (way == Vector3.Zero) return stays;

        way = Vector3.Normalize(way);
        place.Y = lowest + FurnitureHeight;
        while (stays > 0 && Phys.Overlap(place + stays * way, BesideSight, Phys.Fences, _cutInTwo) > 0)
            stays -= TriedStep;
        return Math.Max(stays, 0);
    }
}
