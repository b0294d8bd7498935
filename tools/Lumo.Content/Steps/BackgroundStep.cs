using Lumo.Content.Building;
using Lumo.Content.Photos;
using SkiaSharp;

namespace Lumo.Content.Steps;

/// <summary>Makes of each line of backgrounds.txt a bundle, a thumbnail and the backend's record.</summary>
sealed class BackgroundStep : IContentStep
{
    const string Table = "stage/backgrounds.txt";
    const int PictureOrSky = 0;
    const int ThumbnailWidth = 272, ThumbnailHeight = 410;

    /// <summary>Below the content's sources.</summary>
    public static string PictureOf(string background) => $"assets/backgrounds/{background}.webp";

    public void Plan(ContentPlan plan)
    {
        var records = new List<object>();
        plan.EachLine(Table, line =>
        {
            var (asset, file) = (line[0], plan[PictureOf(line[0])]);
            if (!File.Exists(file)) throw line.Fault($"{PictureOf(asset)} is missing");

            plan.Publish(line, Location.Host, BundleItem.File(file, AssetKind.Texture));
            plan.Write(line, $"host/pictures/{asset}_thumbnail.jpg", Payload.Made([file], "", () => Thumbnail(file)));
            records.Add(new
            {
                id = line.Int("id"), asset, list = line[1], name = new Names(line[2], line[3]),
                author = line.Text("author"), loadingType = PictureOrSky,
            });
        });
        plan.Write(plan[Table], "data/creation-assets.json", Payload.Json(records));
    }

    static byte[] Thumbnail(string file)
    {
        using var picture = Prints.Read(file);
        using var small = picture.Scaled(ThumbnailWidth, ThumbnailHeight);
        return small.Bytes(SKEncodedImageFormat.Jpeg, PictureStep.JpegQuality);
    }
}
