using Lumo.Content.Building;
using Lumo.Content.Photos;
using SkiaSharp;

namespace Lumo.Content.Steps;

/// <summary>
/// Puts the checked-in thumbnails and portraits on the picture host, and those that the editors load by name into
/// bundles.
/// </summary>
sealed class PictureStep : IContentStep
{
    public const int JpegQuality = 90;

    const string Icons = "style/icons.txt";

    public void Plan(ContentPlan plan)
    {
        foreach (var file in plan.Files(Photo.Worn))
        {
            plan.Publish(file, Location.Host, BundleItem.File(file, AssetKind.Texture));
        }
        foreach (var file in plan.Files(Photo.Worn).Concat(plan.Files(Photo.Listed)))
        {
            Host(plan, file, "png", SKEncodedImageFormat.Png);
        }
        foreach (var file in plan.Files(Photo.Portraits)) Host(plan, file, "jpg", SKEncodedImageFormat.Jpeg);

        plan.Publish(plan[Icons], Location.Packaged,
            new BundleItem("none_thumbnail", AssetKind.Texture, ".png", Icon(plan, "none")));
        plan.Write(plan[Icons], "host/pictures/body_slot.png", Icon(plan, "user-plus"));
    }

    // Not Payload.Made: a new build of this tool would convert hundreds of pictures again, to the same result.
    public static Payload As(SKEncodedImageFormat format, string file) => new([file], $"{JpegQuality}", () =>
    {
        using var picture = Prints.Read(file);
        return picture.Bytes(format, JpegQuality);
    });

    static void Host(ContentPlan plan, string file, string ending, SKEncodedImageFormat format) =>
        plan.Write(file, $"host/pictures/{Path.GetFileNameWithoutExtension(file)}.{ending}", As(format, file));

    static Payload Icon(ContentPlan plan, string name)
    {
        var shapes = TextTable.ReadFile(plan[Icons]).First(line => line[0] == name)[1];
        return Payload.Made([], shapes, () => Sprite.IconToPng(shapes, Photo.Side, new Color(0.6f, 0.6f, 0.65f)));
    }
}
