using Lumo.App;
using SkiaSharp;

namespace Lumo.Content.Photos;

/// <summary>
/// What stands behind the own avatar on the home screen: the town of the shared world, seen from the street above the
/// square. The ground at the avatar's feet is sharp, and all gets softer with the distance, as before a large lens.
/// </summary>
static class HomePhoto
{
    const int Width = 540, Height = 1170, Rays = 200;

    /// <summary>In metres; the wider, the softer.</summary>
    const float LensRadius = 0.05f;

    /// <summary>
    /// Those of the home screen's camera. It looks down a little more, which would put the horizon behind the head.
    /// </summary>
    const float Fov = 36, Distance = 4.5f;

    const float EyeHeight = 0.85f, Pitch = 1, Heading = 8;

    static readonly Vector3 Feet = new(0.6f, 3.2f, -24);

    public static IEnumerable<Photo> All() =>
        [new(Photo.Screens, "backdrop_home", _ => StagePhotos.InScene("map_plaza", Take))];

    /// <summary>The mean of what many points of the lens see.</summary>
    static SKBitmap Take()
    {
        // A petal in the air would stay there for ever.
        SceneObject.Find("Flurry")!.Active = false;
        var light = new float[Width * Height * 3];
        for (var ray = 0; ray < Rays; ray++)
        {
            using var photo = Studio.Shoot(camera => Aim(camera, PointOfLens(ray)), Width, Height);
            var pixels = photo.GetPixelSpan();
            for (var i = 0; i < light.Length; i++)
            {
                var value = pixels[i / 3 * 4 + i % 3] / 255f;
                light[i] += value * value / Rays;
            }
        }

        // The avatar is lit from the left, and the sun stands on the right here, so the picture is mirrored.
        var print = new SKBitmap(Width, Height);
        for (var i = 0; i < Width * Height; i++)
        {
            print.SetPixel(Width - 1 - i % Width, i / Width, new(Value(3 * i), Value(3 * i + 1), Value(3 * i + 2)));
        }

        return print;

        byte Value(int i) => (byte)MathF.Round(255 * Math.Min(MathF.Sqrt(light[i]), 1));
    }

    /// <summary>Evenly spread, as the seeds of a sunflower are.</summary>
    static Vector2 PointOfLens(int ray)
    {
        var (sin, cos) = MathF.SinCos(ray * MathF.PI * (3 - MathF.Sqrt(5)));
        return LensRadius * MathF.Sqrt((ray + 0.5f) / Rays) * new Vector2(cos, sin);
    }

    static void Aim(Camera camera, Vector2 onLens)
    {
        var node = camera.Node;
        (camera.Fov, camera.Near, camera.Far, node.Angles) = (Fov, 0.1f, 1000, new(Pitch, Heading, 0));
        var ahead = node.Forward with { Y = 0 };
        node.Position = Feet + EyeHeight * Vector3.UnitY - Distance * Vector3.Normalize(ahead);
        var sharp = node.Position + Distance * node.Forward;
        node.Position += onLens.X * node.Right + onLens.Y * node.Up;
        node.LookAt(sharp);
    }
}
