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
    const string Icons = "style/icons.txt";
    const int JpegQuality = 90;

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

    // The result depends on nothing in this tool that changes, so a new build of the tool does not convert them all
    // again.
    static void Host(ContentPlan plan, string file, string ending, SKEncodedImageFormat format) =>
        plan.Write(file, $"host/pictures/{Path.GetFileNameWithoutExtension(file)}.{ending}",
            new Payload([file], $"{JpegQuality}", () =>
        {
            using var picture = SKBitmap.Decode(file) ?? throw new InvalidDataException("it is no picture");
            return picture.Bytes(format, JpegQuality);
        }));

    static Payload Icon(ContentPlan plan, string name)
    {
        var shapes = TextTable.ReadFile(plan[Icons]).First(line => line[0] == name)[1];
        return Payload.Made([], shapes, () => Sprite.IconToPng(shapes, Photo.Side, new Color(0.6f, 0.6f, 0.65f)));
    }
}
