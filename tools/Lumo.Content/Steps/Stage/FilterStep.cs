using Lumo.Content.Building;
using Lumo.Content.Photos;
using SkiaSharp;

namespace Lumo.Content.Steps.Stage;

/// <summary>Computes the colour lookups of filters.txt, in the form that <see cref="ColorLookup"/> reads.</summary>
sealed class FilterStep : IContentStep
{
    const int Steps = 16;

    /// <summary>The pickers show the user's own portrait instead.</summary>
    const string Sample = Photo.Staged + "/lut_sample.webp";

    public void Plan(ContentPlan plan) => Offer.EachLine(plan, "filters", line =>
    {
        var (grade, recipe) = (new ColorGrade(line), line.Fields[^1]);
        var table = new BundleItem(line[0], AssetKind.Texture, ".png", Payload.Made([], recipe, () => Table(grade)));
        return new(LoadingType.Filter, table)
        {
            Weight = line.Text("strength", "1"),
            Thumbnail = File.Exists(plan[Sample])
                ? Payload.Made([plan[Sample]], recipe, () => Graded(plan[Sample], grade))
                : null,
        };
    });

    static byte[] Table(ColorGrade grade)
    {
        using var table = new SKBitmap(Steps * Steps, Steps);
        table.Pixels =
        [
            .. from green in Enumerable.Range(0, Steps)
               from blue in Enumerable.Range(0, Steps)
               from red in Enumerable.Range(0, Steps)
               select Pixel(grade.Apply(new Vector3(red, green, blue) / (Steps - 1))),
        ];
        return table.Bytes(SKEncodedImageFormat.Png, 100);
    }

    static byte[] Graded(string file, ColorGrade grade)
    {
        using var picture = Prints.Read(file);
        picture.Pixels = Array.ConvertAll(picture.Pixels,
            pixel => Pixel(grade.Apply(new Vector3(pixel.Red, pixel.Green, pixel.Blue) / 255)));
        return picture.Bytes(SKEncodedImageFormat.Jpeg, PictureStep.JpegQuality);
    }

    static SKColor Pixel(Vector3 color) => (SKColor)new SKColorF(color.X, color.Y, color.Z);
}
