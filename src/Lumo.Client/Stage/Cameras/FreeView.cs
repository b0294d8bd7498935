using Lumo.Character;

namespace Lumo;

/// <summary>Where the shooting camera begins in a shared world, so that nothing hides the own avatar.</summary>
/// <param name="Side">Degrees from the front.</param>
/// <param name="Rise">Levels of the orbit above the usual one.</param>
public readonly record struct FreeView(float Side, float Rise)
{
    /// <summary>From the top of the head, as a share of the height.</summary>
    const float ChestDepth = 0.25f, HipDepth = 0.5f;

    /// <summary>Metres on either side of the chest that must be seen, too.</summary>
    const float ShoulderRoom = 0.4f;

    /// <summary>
    /// Metres above a seat at which the hips of who sits there are looked for; and above the ground at which the feet are.
    /// </summary>
    const float AboveSeat = 0.05f, AboveFeet = 0.1f;

    /// <summary>
    /// Degrees from the front, where the camera begins if something or somebody stands before an avatar.
    /// </summary>
    static readonly float[] Sides = [0, 30, -30, 60, -60, 90, -90, 135, -135, 180];

    /// <summary>Levels of the orbit by which the camera goes up first, to look over a railing.</summary>
    static readonly float[] Rises = [0, 0.1f, 0.2f];

    /// <summary>Metres by which a whole level would lift it near the middle of the orbit, at the usual size.</summary>
    const float LevelHeight = 5;

    /// <param name="height">Of the own avatar.</param>
    /// <param name="radius">Of the orbit, for the usual size.</param>
    /// <param name="scale">The factor on radius and rise.</param>
    /// <param name="obstacles">The layers of what may hide it.</param>
    /// <param name="others">Avatars that may hide it, too.</param>
    public static FreeView Find(float height, float radius, float scale, uint obstacles, List<LumoCharaCon> others)
    {
        // The target keeps the height of who stands.
        var head = CameraDirector.Instance.TempHeadTarget.Node;
        var crown = CharacterManager.Instance.GetController().OrNull()?.HeadTopPoint;
        var top = head.Position with { Y = crown.OrNull()?.Position.Y ?? head.Position.Y };
        var chest = top - Vector3.UnitY * (height * ChestDepth);
        var hips = chest - Vector3.UnitY * (height * (HipDepth - ChestDepth));

        // Inside a seat nothing would see them.
        if (Phys.Ray(chest, hips - chest, Vector3.Distance(chest, hips), obstacles, out var seat))
            hips = seat.Point + AboveSeat * Vector3.UnitY;
        var first = Sides.SelectMany(static side => Rises, static (side, rise) => new FreeView(side, rise)).FirstOrDefault(Shows);

        // Over what is lower, such as a bush near the camera.
        var feet = top - Vector3.UnitY * (height - AboveFeet);
        return Rises.Where(rise => rise >= first.Rise).Select(rise => first with { Rise = rise })
            .FirstOrDefault(view => Shows(view) && SeesWidth(view, feet), first);

        bool Shows(FreeView view) =>
            SeesWidth(view, chest) && Sees(From(view), hips)
            && !others.Exists(person => IsBetween(From(view), person.Node.Position));

        bool SeesWidth(FreeView view, Vector3 middle)
        {
            var (camera, aside) = (From(view), Vector3.Transform(Vector3.UnitX, Turn(view.Side)) * ShoulderRoom);
            return Sees(camera, middle) && Sees(camera, middle + aside) && Sees(camera, middle - aside);
        }

        Vector3 From(FreeView view) =>
            chest + Vector3.Transform(new(0, view.Rise * LevelHeight, radius), Turn(view.Side)) * scale;

        Quaternion Turn(float side) => Maths.FromAngles(new(0, head.Angles.Y + side, 0));

        bool IsBetween(Vector3 camera, Vector3 person)
        {
            var (line, way) = (camera - chest, person - chest);
            var along = (line.X * way.X + line.Z * way.Z) / line.LengthSquared();
            var across = (line.X * way.Z - line.Z * way.X) / line.Length();
            return along is > 0.1f and < 1.1f && MathF.Abs(across) < ShoulderRoom;
        }

        bool Sees(Vector3 camera, Vector3 place) =>
            !Phys.Ray(place, camera - place, Vector3.Distance(place, camera), obstacles, out _);
    }
}
